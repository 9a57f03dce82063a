// Starts a window and ends as soon as it has shown what the argument asks for:
//     empty   the first frame of a window with nothing in it
//     frame   the app's first frame
//     page    the loading page
//     menu    the main menu

#include "App/Application.h"
#include "UI/Panels/UiManager.h"

#include <QGuiApplication>

#include <unistd.h>

static void endWith(QQuickWindow& window, const std::function<bool()>& isReached) {
    QObject::connect(&window, &QQuickWindow::frameSwapped, &window, [isReached] {
        if (isReached()) _exit(0);
    });
}

int main(int argc, char** argv) {
    const QByteArray what = argc > 1 ? argv[1] : "";
    Application::prepareProcess();
    QGuiApplication qt(argc, argv);
    if (what == "empty") {
        QQmlEngine engine; // an empty app has one as well
        QQuickWindow window;
        window.resize(540, 960);
        endWith(window, [] { return true; });
        window.show();
        return qt.exec();
    }
    Application app;
    endWith(app.window(), [what] {
        if (what == "frame") return true;
        const UiManager* panels = UiManager::Instance();
        const PanelBase* panel =
            panels ? panels->PanelDictionary.value(what == "menu" ? PanelType::PanelMainMenu20
                                                                  : PanelType::PanelFirstLoading10)
                   : nullptr;
        return panel && panel->isShown();
    });
    return app.start() ? qt.exec() : 1;
}

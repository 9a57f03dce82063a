// Starts a window and ends as soon as it has shown what the argument asks for:
//     empty   the first frame of a window with nothing in it
//     frame   the app's first frame
//     page    the loading page
//     menu    the main menu
// Or it stays there:
//     rest music|muted    prints what ten seconds at the main menu cost: ms of processor time and wake-ups
//                         a second

#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "Tutorials.h"
#include "UI/Panels/UiManager.h"

#include <QGuiApplication>
#include <QTimer>

#include <cstdio>
#include <ctime>
#include <unistd.h>

static void endWith(QQuickWindow& window, const std::function<bool()>& isReached) {
    QObject::connect(&window, &QQuickWindow::frameSwapped, &window, [isReached] {
        if (isReached()) _exit(0);
    });
}

static double processorTime() {
    timespec time{};
    clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) * 1e-6;
}

//! Of all threads.
static int wakeUps() {
    int sum = 0;
    const QStringList threads = QDir("/proc/self/task").entryList(QDir::Dirs | QDir::NoDotAndDotDot);
    for (const QString& id : threads) {
        QFile status("/proc/self/task/" + id + "/status");
        if (!status.open(QIODevice::ReadOnly)) continue;
        for (const QByteArray& line : status.readAll().split('\n'))
            if (line.startsWith("voluntary_ctxt_switches:")) sum += line.split('\t').last().toInt();
    }
    return sum;
}

static void measureRest(bool withMusic) {
    const auto user = VelkManager::Instance()->userData->user;
    user->Music = user->SoundEffect = withMusic;
    // Pictures come, the music fades in
    QTimer::singleShot(12'000, [] {
        constexpr int seconds = 10;
        const double time = processorTime();
        const int wakes = wakeUps();
        QTimer::singleShot(seconds * 1000, [time, wakes] {
            std::printf("%.2f %.1f", (processorTime() - time) / seconds, double(wakeUps() - wakes) / seconds);
            std::fflush(stdout);
            _exit(0);
        });
    });
}

static bool isMenuShown() {
    const UiManager* panels = UiManager::Instance();
    const PanelBase* menu = panels ? panels->PanelDictionary.value(PanelType::PanelMainMenu20) : nullptr;
    return menu && menu->isShown();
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
    if (what == "rest") skipTutorials();
    Application app;
    if (what == "rest") {
        QTimer watch;
        QObject::connect(&watch, &QTimer::timeout, &watch, [&] {
            if (!isMenuShown()) return;
            watch.stop();
            measureRest(argc > 2 && argv[2] == QByteArray("music"));
        });
        watch.start(100);
        return app.start() ? qt.exec() : 1;
    }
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

// Renders a QML page of the app to a picture, without a screen:
//     velk-shot <page>.qml <out>.png [<width>x<height>] [--wait <ms>] [<property>=<value>...]
// The page is a file, or the name of one of the app's own pages. It fills the canvas, as screens do.

#include "Host/Frame/FrameLoop.h"
#include "Host/Input/Input.h"
#include "Host/Layout/ScreenCanvas.h"
#include "Host/Scene/Scenes.h"
#include "UI/Theme/Theme.h"

#include <QDirIterator>
#include <QElapsedTimer>
#include <QFileInfo>
#include <QGuiApplication>
#include <QQmlComponent>
#include <QQmlEngine>
#include <QQuickItem>
#include <QQuickWindow>

#include <cstdio>
#include <memory>

namespace {

QUrl pageUrl(const QString& name) {
    if (QFileInfo::exists(name)) return QUrl::fromLocalFile(QFileInfo(name).absoluteFilePath());
    for (QDirIterator it(QStringLiteral(":/qt/qml/Velk"), QDirIterator::Subdirectories); it.hasNext();) {
        it.next();
        if (it.fileName() == name) return QUrl(QStringLiteral("qrc") + it.filePath());
    }
    return {};
}

void runFor(int milliseconds) {
    QElapsedTimer clock;
    clock.start();
    while (clock.elapsed() < milliseconds)
        QCoreApplication::processEvents(QEventLoop::AllEvents | QEventLoop::WaitForMoreEvents, 10);
}

int fail(const QString& why) {
    std::fprintf(stderr, "%s\n", qPrintable(why));
    return 1;
}

} // namespace

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    if (!qEnvironmentVariableIsSet("QT_QUICK_BACKEND")) qputenv("QT_QUICK_BACKEND", "software");
    QGuiApplication app(argc, argv);

    QStringList names;
    QVariantMap properties;
    QSize size(540, 960);
    int wait = 400;
    QStringList arguments = app.arguments().mid(1);
    while (!arguments.isEmpty()) {
        const QString argument = arguments.takeFirst();
        const QStringList sides = argument.split(u'x');
        if (argument == QLatin1String("--wait") && !arguments.isEmpty())
            wait = arguments.takeFirst().toInt();
        else if (const qsizetype equals = argument.indexOf(u'='); equals > 0)
            properties[argument.left(equals)] = argument.mid(equals + 1);
        else if (sides.size() == 2 && sides[0].toInt() > 0 && sides[1].toInt() > 0)
            size = {sides[0].toInt(), sides[1].toInt()};
        else
            names << argument;
    }
    if (names.size() != 2)
        return fail(QStringLiteral(
            "velk-shot <page>.qml <out>.png [<width>x<height>] [--wait <ms>] [property=value...]"));
    const QUrl url = pageUrl(names[0]);
    if (url.isEmpty()) return fail(QStringLiteral("No page named ") + names[0]);

    host::FrameLoop loop;
    QQmlEngine engine;
    engine.addImportPath(QStringLiteral("qrc:/qt/qml"));
    QQuickWindow window;
    window.resize(size);
    window.setColor(Theme::tokens().night900);
    loop.setWindow(&window);
    host::Input input(loop);
    input.setWindow(&window);
    // Pages with scene objects need a scene around them
    host::Scenes scenes(engine, window.contentItem());
    scenes.add(QStringLiteral("Page"),
               QUrl(QStringLiteral("qrc:/qt/qml/Velk/Host/Host/Scene/EmptyScene.qml")));
    scenes.load(QStringLiteral("Page"));
    auto& canvas = *new host::ScreenCanvas(scenes.rootAt(0));

    QQmlComponent component(&engine, url);
    const std::unique_ptr<QObject> object(component.createWithInitialProperties(properties));
    auto* page = qobject_cast<QQuickItem*>(object.get());
    if (!page) return fail(component.errorString() + QStringLiteral("Not an item: ") + names[0]);
    page->setParentItem(&canvas);
    const auto fill = [page, &canvas] { page->setSize(canvas.size()); };
    QObject::connect(&canvas, &QQuickItem::widthChanged, page, fill);
    QObject::connect(&canvas, &QQuickItem::heightChanged, page, fill);
    fill();
    window.show();
    window.requestActivate();
    loop.start();
    runFor(wait);

    if (!window.grabWindow().save(names[1])) return fail(QStringLiteral("Cannot write ") + names[1]);
    return 0;
}

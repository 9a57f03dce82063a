#pragma once

#include "Host/HostFixture.h"
#include "Host/Input/Input.h"
#include "Host/Layout/ScreenCanvas.h"
#include "InputDriver.h"

#include <QJSValue>
#include <QQmlComponent>
#include <QQmlContext>
#include <QQuickWindow>

#include <memory>

//! HostTest in a window of half the canvas's size, with input and a user.
class WindowTest : public HostTest {
protected:
    WindowTest() {
        window.resize(540, 960);
        window.setColor(Qt::white);
        stage.setParentItem(canvas);
        window.show();
        QCoreApplication::processEvents(); // the window gets its size
        loop.setWindow(&window);
        input.setWindow(&window);
        engine.rootContext()->setContextProperty("test", QVariant::fromValue(log));
        loop.step(0.02);
    }
    ~WindowTest() override { stage.setParentItem(nullptr); }

    //! Makes a piece of QML on the base scene. What it tells by `test.note("...")` ends up in `notes()`.
    template <class T = QQuickItem>
    T* load(const QByteArray& qml) {
        QQmlComponent component(&engine);
        component.setData("import QtQuick\nimport QtQuick.Layouts\nimport QtQuick.Templates as T\n"
                          "import Velk.Host\n" +
                              imports + qml,
                          {});
        std::unique_ptr<QObject> object(component.create());
        auto* item = qobject_cast<T*>(object.get());
        EXPECT_TRUE(item) << component.errorString().toStdString();
        if (!item) return nullptr;
        object.release()->setParent(root);
        item->setParentItem(root);
        loop.step(0.02);
        return item;
    }
    QStringList notes() {
        const QStringList taken = log.property("list").toVariant().toStringList();
        log.property("list").setProperty("length", 0);
        return taken;
    }
    void note(const QString& text) { log.property("note").callWithInstance(log, {text}); }

    QJSValue log = engine.evaluate("({ list: [], note(text) { this.list.push(text) } })");
    QQuickWindow window;
    QByteArray imports; // more of them for the QML that is loaded
    host::ScreenCanvas* canvas = new host::ScreenCanvas(window.contentItem());
    host::Input input{loop};
    InputDriver user{window};
};

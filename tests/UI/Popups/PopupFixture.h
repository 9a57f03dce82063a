#pragma once

#include "Host/Frame/FrameLoop.h"
#include "Host/Input/Input.h"
#include "Host/Log/Log.h"
#include "Host/Scene/Scenes.h"
#include "InputDriver.h"
#include "QtPrinters.h"
#include "UI/Popups/PopupBase.h"
#include "UI/Popups/PopupManager.h"

#include <gtest/gtest.h>

#include <QDir>
#include <QQmlEngine>
#include <QQuickWindow>

//! The app's popups over an empty lobby, in a window, on a loop stepped by hand.
class PopupTest : public testing::Test {
protected:
    explicit PopupTest(const QString& scene = "Lobby.qml") {
        engine.addImportPath("qrc:/qt/qml");
        window.resize(540, 960);
        window.show();
        QCoreApplication::processEvents(); // the window gets its size
        loop.setWindow(&window);
        input.setWindow(&window);
        scenes.add("Lobby", QUrl("qrc:/data/" + scene));
        EXPECT_TRUE(scenes.load("Lobby"));
        popups = PopupManager::Instance();
        QObject::connect(popups, &PopupManager::OnPopupShown, popups, [this](PopupBase* popup) {
            const QString title = popup->property("title").toString();
            shown << (title.isEmpty() ? popup->property("message").toString() : title);
        });
        loop.step(frame);
    }

    //! The visible button with this text, in whichever popup.
    QQuickItem* button(const QString& text) {
        window.grabWindow(); // lays out what no drawn frame has laid out yet
        return find(window.contentItem(), text);
    }
    void click(const QString& text) {
        QQuickItem* found = button(text);
        ASSERT_TRUE(found) << "no button " << text.toStdString();
        user.click(found);
    }
    QStringList takeShown() { return std::exchange(shown, {}); }
    //! Writes a picture to look at where VELK_SCREENSHOTS names a folder.
    void screenshot(const QString& name) {
        const QString folder = qEnvironmentVariable("VELK_SCREENSHOTS");
        if (folder.isEmpty()) return;
        EXPECT_TRUE(user.screenshot(QDir(folder).filePath(name + ".png")));
    }

    static constexpr double frame = 1.0 / 60;
    host::FrameLoop loop{host::FrameLoop::Mode::ByHand};
    QQmlEngine engine;
    QQuickWindow window;
    host::Input input{loop};
    host::Scenes scenes{engine, window.contentItem()};
    InputDriver user{window};
    PopupManager* popups = nullptr;
    QStringList shown;

private:
    static QQuickItem* find(QQuickItem* item, const QString& text) {
        if (!item->isVisible()) return nullptr;
        if (item->property("text") == text &&
            QByteArray(item->metaObject()->className()).startsWith("Button"))
            return item;
        const auto children = item->childItems();
        for (QQuickItem* child : children)
            if (QQuickItem* found = find(child, text)) return found;
        return nullptr;
    }
};

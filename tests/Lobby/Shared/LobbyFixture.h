#pragma once

#include "App/Application.h"
#include "Core/App/VelkManager.h"
#include "InputDriver.h"
#include "QtPrinters.h"
#include "UI/Panels/UiManager.h"
#include "platform/Platform.h"
#include "platform/World.h"

#include <gtest/gtest.h>

#include <QTemporaryDir>

#include <optional>

//! The whole app in its window, against a platform of its own, played by a user. Each test begins on a device
//! that has never seen the app.
class LobbyTest : public testing::Test {
protected:
    LobbyTest();
    ~LobbyTest() override;

    //! Whether new players are asked for name, picture and the code of a friend; else these questions close
    //! at once.
    bool asksNewcomers = false;
    //! A loop stepped by hand lets long times pass.
    host::FrameLoop::Mode mode = host::FrameLoop::Mode::Patient;
    //! The window's size; when empty, the one in which the app opens it.
    QSize phone{540, 960};
    //! Whether the user has yet to see the guided tutorials; else no page starts one.
    bool showsTutorials = false;
    //! Whether the next platform that starts has the settings of its own program.
    bool welcomesPeople = false;
    //! Starts the app, again if it runs already.
    void start();
    void stop();
    //! Stops it; the next start is on another device, which has never seen the app either.
    void changeDevice();
    void stopPlatform() { m_platform.reset(); }
    //! As after a restart: it knows the accounts, but no room and no game.
    void startPlatformAgain();
    platform::Platform& server() { return *m_platform; }

    VelkManager& root() { return *VelkManager::Instance(); }
    InputDriver& user() { return *m_user; }
    QQuickWindow& window() { return m_app->window(); }
    template <class Panel>
    Panel* panel(PanelType type) {
        return UiManager::Instance()->panel<Panel>(type);
    }

    //! Makes a game of the catalogue one that has no table yet.
    void takeTableAway(int gameId);

    bool isShown(PanelType type);
    bool waitFor(PanelType type, double seconds = 10);
    //! Whether this text can be read on the screen, and clicking it. Both wait until it is there.
    bool sees(const QString& text, double seconds = 10);
    bool tap(const QString& text, double seconds = 10);
    //! The amount on a part of the wallet, such as "header/coins" or "rewardCoins".
    QString shown(const QString& purse);
    //! From the sheet of a game to its table against bots.
    void playAgainstBots();
    //! From there into a match with whoever comes. It begins once they are there.
    void playOnline();
    //! From the menu into a match with bots, who come at once.
    void playOnlineWithBots(const QString& game);
    //! From the start of the app. Games go by their place in the menu, from `game0`.
    void playAgainstBots(const QString& game);
    //! From the result of a game back to the menu.
    void leaveTable();
    //! Waits until nothing loads any more; what covers the page then takes touches.
    bool isFree();
    //! Writes into a field in place of what is there.
    void replace(const QString& field, const QString& text);
    //! From the first page of signing in: asks for a code by e-mail, and types it. Ends before it is sent
    //! off.
    void askForCode(const QString& address);
    //! The latest code for signing in, or for binding an address.
    int codeSentTo(const QString& address);
    //! Shows the page on phones of these shapes, the last of which stays. All that can be read must be whole
    //! and inside the window.
    void expectFits(const QString& page, const QList<QSize>& shapes);
    //! Into $VELK_SCREENSHOTS, when that is set.
    void shot(const QString& name);

private:
    static QStringList cutTexts(const QQuickItem* item, const QRectF& room);

    QTemporaryDir m_platformData;
    std::optional<platform::Platform> m_platform;
    quint16 m_port = 0;
    std::optional<Application> m_app;
    std::optional<InputDriver> m_user;
};

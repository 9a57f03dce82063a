#include "Core/App/VelkManager.h"
#include "Host/HostFixture.h"
#include "Storage/GamesManager.h"
#include "UI/Connection/NetworkConnectionCheck.h"
#include "UI/Connection/UIOnlineIndicator.h"

namespace {

//! Sees what the test says.
struct Check : NetworkConnectionCheck {
    bool isUp = false;
    bool isSocketAuthenticated() const override { return isUp; }
};

class ConnectionTest : public HostTest {
protected:
    ConnectionTest() {
        check = make(root)->add<Check>();
        QObject::connect(check, &Check::OnOnline, check, [this] { calls << "online"; });
        QObject::connect(check, &Check::OnOffline, check, [this] { calls << "offline"; });
        loop.step(0.01);
    }
    void set(bool isUp) {
        check->isUp = isUp;
        loop.stepFor(0.5);
    }

    //! What covers an online game while its connection is lost.
    host::SceneObject* coverOfATable() {
        auto* app = make(root)->add<VelkManager>();
        app->gamesManager = std::make_shared<GamesManager>();
        app->gamesManager->ActiveGame = std::make_shared<Game>();
        app->gamesManager->ActiveGame->GameMode = quint8(TypeRunGame::MultiplayerOnlineRealtime);
        host::SceneObject *table = make(root), *cover = make(table);
        table->add<OnlineModeGame>()->setProperty("reconnectPanel", QVariant::fromValue(cover));
        loop.stepFor(0.1);
        return cover;
    }

    Check* check = nullptr;
};

TEST_F(ConnectionTest, TellsOfChangesWithinHalfASecond) {
    EXPECT_EQ(taken(), QStringList());
    set(true);
    EXPECT_EQ(taken(), QStringList("online"));
    EXPECT_TRUE(NetworkConnectionCheck::isAppOnline());
    set(true);
    EXPECT_EQ(taken(), QStringList());
    // Gone and back between two looks
    check->isUp = false;
    loop.stepFor(0.2);
    set(true);
    EXPECT_EQ(taken(), QStringList());
    set(false);
    EXPECT_EQ(taken(), QStringList("offline"));

    // A second one goes and changes nothing
    host::SceneObject* other = make(root);
    other->add<Check>();
    loop.step(0.01);
    EXPECT_EQ(NetworkConnectionCheck::Instance(), check);
}

TEST_F(ConnectionTest, IndicatorShowsTheMatchingIcon) {
    host::SceneObject *indicator = make(root), *online = make(indicator), *offline = make(indicator);
    auto* shown = new UIOnlineIndicator(indicator);
    shown->setProperty("iconOnline", QVariant::fromValue(online));
    shown->setProperty("iconOffline", QVariant::fromValue(offline));
    shown->HandleOffline();
    EXPECT_TRUE(offline->isActive() && !online->isActive());
    shown->HandleOnline();
    loop.stepFor(1);
    EXPECT_TRUE(online->isActive() && !offline->isActive());
    EXPECT_EQ(online->scale(), 1);
}

TEST_F(ConnectionTest, OnlyRealTimeGamesAreCovered) {
    auto* app = make(root)->add<VelkManager>();
    app->gamesManager = std::make_shared<GamesManager>();
    app->gamesManager->ActiveGame = std::make_shared<Game>();
    for (const auto& [mode, isCovered] : {std::pair(TypeRunGame::MultiplayerOfflineBot, false),
                                          {TypeRunGame::MultiplayerOnlineRealtime, true}}) {
        app->gamesManager->ActiveGame->GameMode = quint8(mode);
        set(true);
        host::SceneObject *table = make(root), *cover = make(table);
        auto* game = new OnlineModeGame;
        game->setProperty("reconnectPanel", QVariant::fromValue(cover));
        game->setParent(table);
        table->setActive(false);
        table->setActive(true);
        loop.stepFor(0.1);
        EXPECT_FALSE(cover->isActive());
        set(false);
        EXPECT_EQ(cover->isActive(), isCovered);
        set(false);
        set(true);
        loop.stepFor(0.5);
        EXPECT_FALSE(cover->isActive());
        table->remove();
    }
}

TEST_F(ConnectionTest, TheCoverFollowsAChangeThatComesWhileItFades) {
    // The table opens without a connection, shortly before the check looks again
    loop.stepFor(0.3);
    const host::SceneObject* cover = coverOfATable();
    ASSERT_TRUE(cover->isActive());
    set(true);
    loop.stepFor(6);
    ASSERT_FALSE(cover->isActive());

    set(false);
    loop.stepFor(1);
    emit check->OnOnline();
    loop.stepFor(0.1);
    emit check->OnOffline();
    loop.stepFor(1);
    EXPECT_TRUE(cover->isActive());
    EXPECT_EQ(cover->opacity(), 1);
}

TEST_F(ConnectionTest, TheCoverStaysWhileNoConnectionLasts) {
    const host::SceneObject* cover = coverOfATable();
    set(true);
    loop.stepFor(1);
    EXPECT_FALSE(cover->isActive());
    for (int attempts = 0; attempts < 3; ++attempts) {
        set(false);
        loop.stepFor(1);
        EXPECT_EQ(cover->opacity(), 1);
        set(true);
        loop.stepFor(1);
        EXPECT_EQ(cover->opacity(), 1) << attempts;
    }
    loop.stepFor(3);
    EXPECT_FALSE(cover->isActive());
}

} // namespace

#include "Domain/Friend/FriendPageManager.h"
#include "Domain/Friend/MiniUserProfilePanel.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Platform/Shared/Client.h"
#include "UI/Popups/PopupManager.h"

namespace {

using Velk::Model::Friend::RelationshipStatus;

class FriendsTest : public LobbyTest {
protected:
    void SetUp() override {
        reza = phone.logIn("reza");
        server().run([this](platform::World& world) {
            User& user = world.accounts.get(reza).user;
            user.Name = QStringLiteral("رضا آذری");
            user.Username = QStringLiteral("reza_azari");
            user.Avatar = QStringLiteral("staticimage/avatars/avatar-08.png");
        });
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        own = root().userData->user->Id;
        openTab();
    }
    void openTab() {
        panel<MainMenuPanel>(PanelType::PanelMainMenu20)->selectTab(MainMenuPanel::Social);
        ASSERT_TRUE(user().waitFor("searchChats"));
        user().wait(0.5);
        ASSERT_TRUE(user().click("socialPlaces")); // in its middle are the friends
        ASSERT_TRUE(user().waitFor("searchPeople"));
        user().wait(1);
    }
    QString row(const char* deed) const {
        return QStringLiteral("person%1/%2").arg(reza).arg(QLatin1String(deed));
    }
    bool areFriends() {
        bool result = false;
        server().run([&](platform::World& world) { result = world.friends.areFriends(own, reza); });
        return result;
    }
    RelationshipStatus relation() {
        return phone.get(QStringLiteral("/api/v2/friends/relationship/%1").arg(own))
            .as<Velk::Model::Friend::RelationshipDto>()
            .status;
    }

    Client phone{server()};
    int reza = 0, own = 0;
};

TEST_F(FriendsTest, FromTheSearchToAFriendAndBack) {
    shot("30-friends-empty");
    ASSERT_TRUE(user().click("searchPeople"));
    user().type("reza");
    ASSERT_TRUE(user().waitFor(row("add")));
    user().wait(0.7);
    shot("30-search");
    ASSERT_TRUE(user().click(row("add")));
    EXPECT_TRUE(sees("درخواست دوستی ارسال شد."));
    ASSERT_TRUE(user().waitFor(row("takeBack")));
    EXPECT_EQ(relation(), RelationshipStatus::RequestReceived);
    user().wait(0.7); // until the rows have popped in
    ASSERT_TRUE(user().click(row("takeBack")));
    ASSERT_TRUE(user().waitFor(row("add")));
    EXPECT_EQ(relation(), RelationshipStatus::None);

    // Now he asks, and is accepted among the requests
    server().run([this](platform::World& world) { world.friends.ask(reza, own); });
    ASSERT_TRUE(tap("درخواست‌ها"));
    ASSERT_TRUE(user().waitFor(row("accept")));
    user().wait(0.6);
    shot("30-requests");
    ASSERT_TRUE(user().click(row("accept")));
    ASSERT_TRUE(user().waitFor([&] { return areFriends(); }));
    ASSERT_TRUE(user().waitFor([] { return !PopupManager::Instance()->IsLoadingActive(); }));
    user().wait(0.5);
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(user().waitFor(row("star")));
    ASSERT_TRUE(user().waitFor([] { return !PopupManager::Instance()->IsLoadingActive(); }));
    const QString his = QStringLiteral("person%1").arg(reza);
    const QQuickItem* shown = user().find(his);
    ASSERT_TRUE(user().click(row("star")));
    EXPECT_TRUE(sees("به علاقهمندیها اضافه شد."));
    EXPECT_EQ(user().find(his), shown); // a new star is no new row
    EXPECT_EQ(shown->scale(), 1);
    user().wait(0.5);
    shot("30-friends");

    // His card, from his portrait
    auto* card = MiniUserProfilePanel::Instance();
    ASSERT_TRUE(card);
    auto him = std::make_shared<User>();
    him->Id = reza;
    him->Avatar = QStringLiteral("staticimage/avatars/avatar-08.png");
    card->ShowPanel();
    host::detach(card->SetData(him, root().userData->ServerGames.first()));
    ASSERT_TRUE(user().waitFor([&] { return card->property("relation") == 3; }));
    user().wait(0.5);
    shot("31-card");
    ASSERT_TRUE(user().click("cardMenu"));
    user().wait(0.2);
    shot("31-card-menu");
    ASSERT_TRUE(user().click("بی‌صدا کردن"));
    EXPECT_TRUE(sees("کاربر بیصدا شد."));
    // The card reads the relationship again, and then the friends below it load anew
    ASSERT_TRUE(user().waitFor([&] { return card->property("muted").toBool(); }));
    ASSERT_TRUE(user().waitFor([&] { return !card->property("busy").toBool(); }));
    ASSERT_TRUE(user().waitFor([] { return !PopupManager::Instance()->IsLoadingActive(); }));
    ASSERT_TRUE(user().click("cardMenu"));
    user().wait(0.2);
    ASSERT_TRUE(user().click("گزارش"));
    EXPECT_TRUE(sees("گزارش شما ثبت شد."));
    server().run([this](platform::World& world) {
        ASSERT_EQ(world.userReports.all().size(), 1);
        EXPECT_EQ(world.userReports.all().first().userId, own);
        EXPECT_EQ(world.userReports.all().first().report.reportedUserId, reza);
    });
    ASSERT_TRUE(user().waitFor([&] { return !card->property("busy").toBool(); }));
    ASSERT_TRUE(user().click("cardMenu"));
    user().wait(0.2);
    ASSERT_TRUE(user().click("مسدود کردن"));
    ASSERT_TRUE(tap("بله، مسدود کن"));
    ASSERT_TRUE(user().waitFor([&] { return card->property("relation") == 4; }));
    EXPECT_FALSE(areFriends());
    ASSERT_TRUE(user().click("closeCard"));

    start(); // and it stays so
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    auto* friends = FriendController::find();
    host::detach(friends->LoadBlockedAsync());
    ASSERT_TRUE(user().waitFor([&] { return friends->Blocked.size() == 1; }));
}

TEST_F(FriendsTest, WhatComesLateOrFailsChangesNothing) {
    FriendController& friends = *FriendController::find();
    server().run([this](platform::World& world) {
        world.friends.ask(reza, own);
        world.friends.accept(reza, own);
    });
    panel<MainMenuPanel>(PanelType::PanelMainMenu20)->selectTab(MainMenuPanel::Games);
    user().wait(0.5);
    openTab();
    ASSERT_TRUE(user().waitFor(row("star")));

    // The answer to a search that is no longer wanted leaves the friends where they are
    server().faults().add({.route = "/api/v2/friends/search", .times = 1, .delayMs = 1500});
    ASSERT_TRUE(user().click("searchPeople"));
    user().type("reza");
    user().wait(0.9);
    for (int i = 0; i < 4; ++i)
        user().key(Qt::Key_Backspace);
    user().wait(1.5);
    EXPECT_TRUE(user().find(row("star")));

    // A refused star goes back, and says so
    server().faults().add({.route = "/api/v2/friends/", .times = 1, .status = 500});
    ASSERT_TRUE(user().click(row("star")));
    EXPECT_TRUE(sees("انجام نشد. دوباره امتحان کن"));
    EXPECT_FALSE(friends.FindFriend(reza)->isFavorite);

    // Of two people shown in a hurry the second one stays, without the first one's buttons
    MiniUserProfilePanel& card = *MiniUserProfilePanel::Instance();
    const auto somebody = [](int id) {
        auto user = std::make_shared<User>();
        user->Id = id;
        return user;
    };
    server().faults().add({.route = "/api/v2/friends/relationship", .times = 1, .delayMs = 800});
    card.ShowPanel();
    host::detach(card.SetData(somebody(reza), nullptr));
    user().wait(0.1);
    host::detach(card.SetData(somebody(platform::Accounts::FirstPlayer), nullptr));
    user().wait(1.5);
    EXPECT_EQ(card.currentUser()->Id, platform::Accounts::FirstPlayer);
    EXPECT_EQ(card.property("relation"), 0);

    // Nor does a relationship that cannot be read leave the last one standing
    server().faults().add({.route = "/api/v2/friends/relationship", .times = 1, .status = 500});
    host::detach(card.SetData(somebody(reza), nullptr));
    user().wait(0.5);
    EXPECT_EQ(card.property("relation"), -1);
}

} // namespace

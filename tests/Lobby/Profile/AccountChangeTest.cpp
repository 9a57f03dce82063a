#include "Core/Records/Model/Referral.h"
#include "Core/Records/Utility.h"
#include "Lobby/Chat/SocialUIManager.h"
#include "Lobby/Lottery/LotteryPanelTabs.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Rewards/DailyRewardPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Platform/Shared/Client.h"

#include <QRegularExpression>

namespace {

class AccountChangeTest : public LobbyTest {
protected:
    struct Page {
        QString name;
        std::function<void()> open;
        QStringList traces; //!< of the first user
    };

    //! All texts in sight, with Latin digits, and the names and types of all that is in sight.
    static void look(const QQuickItem* item, QStringList& seen) {
        if (!item->isVisible() || item->opacity() == 0) return;
        seen << item->objectName() << QString(item->metaObject()->className()).section('_', 0, 0);
        if (item->inherits("QQuickText") || item->inherits("QQuickTextInput"))
            seen << Utility::ChangeNumberFormatToEnglish(item->property("text").toString());
        for (const QQuickItem* child : item->childItems())
            look(child, seen);
    }
    QStringList inSight(QStringList traces) {
        QStringList seen;
        look(window().contentItem(), seen);
        const QString all = seen.join('\n');
        traces.removeIf([&](const QString& trace) {
            return !all.contains(
                QRegularExpression("(?<!\\w)" + QRegularExpression::escape(trace) + "(?!\\w)"));
        });
        return traces;
    }
    MainMenuPanel& menu() { return *panel<MainMenuPanel>(PanelType::PanelMainMenu20); }
    void visit(const Page& page) {
        menu().closeInbox();
        menu().closeDailyReward();
        menu().selectTab(MainMenuPanel::Games);
        host::Scenes::instance()->find<LotteryEventController>(true)->ClosePanel();
        UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
        page.open();
        user().wait(0.3); // it fades in
    }
    void write(const QString& field, const QString& text) {
        ASSERT_TRUE(user().waitFor(field));
        user().find(field)->setProperty("text", text);
    }
};

TEST_F(AccountChangeTest, NoPageShowsAnythingOfTheUserBefore) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    const int first = root().userData->user->Id;
    const LotteryModel lottery = root().userData->lotteryModel.first();
    const QString name = "آرش نخستین", username = "arashfirst", coins = "777", tickets = "543";
    const QString code = root().userData->user->ReferralCode;
    const QString draft = "نیمه‌کاره", address = "first@example.com", search = "زرافه";
    Client other(server());
    const int next = other.logIn("next");
    server().run([&](platform::World& world) {
        User& user = world.accounts.get(first).user;
        user.Name = name;
        user.Username = username;
        const qint64 surplus = world.wallet.amount(first, platform::Unit::Coin) - coins.toInt();
        EXPECT_TRUE(world.wallet.spend(first, platform::Unit::Coin, surplus, "shop"));
        world.lotteries.addTickets(first, *lottery.GetSingleGameId(), tickets.toInt());
        world.accounts.get(next).user.Email = "next@example.com";
    });
    const Velk::Model::Referral::InviteHistoryDto earned{.claimableSum = 321};
    server().faults().add({.route = "/api/v2/invites/history", .body = Serializer::Serialize(earned)});
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));

    const auto tab = [this](int index) { return [=, this] { menu().selectTab(index); }; };
    const auto panelOf = [](PanelType type) { return [=] { UiManager::Instance()->ShowPanel(type); }; };
    const auto section = [this](int index) {
        return [=, this] {
            menu().DailyRewardButtonClick();
            ASSERT_TRUE(user().waitFor("rewardSections"));
            host::Scenes::instance()->find<DailyRewardPanel>()->select(index);
        };
    };
    const auto lotteryTab = [&](LotteryPanelTabs::Tab shown) {
        return [&, shown] {
            host::Scenes::instance()->find<LotteryEventController>(true)->InitializeByGameId(lottery.id);
            ASSERT_TRUE(user().waitFor("playLottery"));
            host::Scenes::instance()->find<LotteryPanelTabs>()->Select(shown);
        };
    };
    const Page pages[] = {
        {"games", tab(MainMenuPanel::Games), {coins, "inboxDot", "rewardWaits"}},
        {"leaderboard", tab(MainMenuPanel::LeaderBoard), {"ownRank"}},
        {"social", tab(MainMenuPanel::Social), {search}},
        {"shop", tab(MainMenuPanel::Shop), {}},
        {"support", tab(MainMenuPanel::Support), {}},
        {"side menu", [this] { menu().MenuButtonClick(); }, {}},
        {"inbox", [this] { menu().MenuItemInboxButtonClick(); }, {"message1"}},
        {"calendar", section(DailyRewardPanel::DailyCalender), {"آماده دریافت"}},
        {"wheel", section(DailyRewardPanel::LuckyWheel), {"Badge"}},
        {"videos", section(DailyRewardPanel::VideoAds), {}},
        {"channels", section(DailyRewardPanel::SocialChannel), {"ChannelRow"}},
        {"invitations", section(DailyRewardPanel::InviteFriend), {code, "321"}},
        {"mine", section(DailyRewardPanel::MiningCoin), {}},
        {"lottery", lotteryTab(LotteryPanelTabs::Lottery), {tickets}},
        {"ranking", lotteryTab(LotteryPanelTabs::Leaderboard), {"ownRank", name, tickets}},
        {"past lotteries", lotteryTab(LotteryPanelTabs::History), {}},
        {"profile", panelOf(PanelType::PanelUserProfile200), {name}},
        {"own data", panelOf(PanelType::PanelUserProfileEdit201), {name}},
        {"pictures", panelOf(PanelType::PanelUserProfilePicChoice203), {"PictureTile"}},
        {"username", panelOf(PanelType::PanelProfileUpdateUsername204), {username}},
        {"address", panelOf(PanelType::PanelProfileUpdateEmail206), {address}},
        {"tickets", panelOf(PanelType::PanelListTicket), {}},
        {"support chat", panelOf(PanelType::Panel_Support), {draft}},
    };
    QStringList traces;
    for (const Page& page : pages) {
        visit(page);
        if (page.traces.contains(address)) write("contactAddress", address);
        if (page.traces.contains(draft)) write("messageField", draft);
        if (page.traces.contains(search))
            host::Scenes::instance()->find<SocialUIManager>(true)->OnSearchTextChanged(search);
        user().waitFor([&] { return inSight(page.traces) == page.traces; });
        EXPECT_EQ(inSight(page.traces), page.traces) << qPrintable(page.name);
        traces += page.traces;
    }
    traces.removeDuplicates();

    ASSERT_TRUE(isFree());
    UiManager::Instance()->ShowPanel(PanelType::PanelLogin11);
    askForCode("next@example.com");
    server().faults().clear();
    server().faults().add({.route = "/api/v2/auth/login"}); // spared by the next
    server().faults().add({.drop = true});
    server().setSocketFaults({.drop = true});
    ASSERT_TRUE(tap("ورود"));
    for (const auto question :
         {PanelType::PanelUserProfilePicChoice203, PanelType::PanelProfileUpdateUsername204}) {
        ASSERT_TRUE(waitFor(question, 30));
        panel<PanelBase>(question)->BackButtonClick();
    }
    ASSERT_TRUE(sees("آفلاین", 60));
    // From now on not even a failure comes
    server().faults().clear();
    server().faults().add({.delayMs = 120'000, .drop = true});
    ASSERT_TRUE(tap("آفلاین"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    ASSERT_EQ(ownUserId(), next);
    // What everybody has together grows, and could look like a trace
    for (LotteryModel& lottery : root().userData->lotteryModel)
        lottery.ticketsTotal = 8000;
    for (const Page& page : pages) {
        visit(page);
        shot("next-account-" + page.name);
        EXPECT_EQ(inSight(traces), QStringList()) << qPrintable(page.name);
    }
}

} // namespace

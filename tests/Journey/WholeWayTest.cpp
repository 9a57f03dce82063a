#include "Core/Records/Model/Social.h"
#include "GameLogic/TicTacToe/TicTacToeAction.h"
#include "Games/BoardGames/Taps.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Lobby/Tutorials/TutorialManager.h"
#include "Platform/Rooms/Player.h"
#include "Platform/Shared/Client.h"
#include "UI/Pages/TutorialTargetRegistry.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace {

const QList<QSize> Phones = {{540, 960}, {768, 1024}, {412, 915}};

//! A newcomer with a friend who plays already.
class WholeWayTest : public LobbyTest {
protected:
    WholeWayTest() {
        asksNewcomers = showsTutorials = true;
        friendId = friendsPhone.logIn("negar");
        server().run([this](platform::World& world) {
            User& user = world.accounts.get(friendId).user;
            user.Name = QStringLiteral("نگار ستوده");
            user.Avatar = QStringLiteral("staticimage/avatars/avatar-08.png");
            friendsCode = user.ReferralCode;
        });
    }
    ~WholeWayTest() override {
        server().run([this](platform::World&) { rival.reset(); });
    }

    void page(const QString& name) {
        ASSERT_TRUE(isFree());
        expectFits("journey-" + name, Phones);
    }
    //! Taps through the tutorial that the user has just met.
    void follow(const QString& id) {
        SCOPED_TRACE(id.toStdString());
        const TutorialState& state = TutorialManager::Instance()->currentState();
        ASSERT_TRUE(user().waitFor(
            [&] { return state.phase == TutorialState::Phase::Showing && state.CurrentTutorialID == id; }));
        while (const TutorialStep* step = state.CurrentStep()) {
            const int number = state.CurrentStepIndex;
            ASSERT_TRUE(user().waitFor([&] { return !state.IsTyping(); }));
            if (number == 0) expectFits("journey-tutorial-" + id, {Phones.last()});
            const auto targets = TutorialTargetRegistry::GetClickTargets(step->clickObjectName);
            if (targets.isEmpty())
                ASSERT_TRUE(user().click("tutorialNext"));
            else
                user().click(targets.first());
            ASSERT_TRUE(user().waitFor([&] { return state.CurrentStepIndex != number; })) << number;
        }
        ASSERT_TRUE(user().waitFor([&] { return !state.IsActive(); }));
    }
    void openTab(int fromTheRight) {
        const QQuickItem* bar = user().find("tabs");
        ASSERT_TRUE(bar);
        const double step = (bar->width() - 60) / 5;
        user().click(bar->mapToScene({bar->width() - 30 - (fromTheRight + 0.5) * step, 90}));
        user().wait(0.5);
        ASSERT_TRUE(isFree());
    }
    qint64 balance(platform::Unit unit) {
        qint64 amount = 0;
        const int own = root().userData->user->Id;
        server().run([&](platform::World& world) { amount = world.wallet.amount(own, unit); });
        return amount;
    }
    //! The friend marks two cells, and has to go then.
    void rivalActs() {
        server().run([this](platform::World& world) {
            world.hall.advance();
            rival->acknowledge();
            const auto room = rival->room();
            if (!room || !platform::seats::isPlaying(*room)) return;
            if (!std::exchange(isReady, true))
                return rival->send(TodoEnum::TicTacToe_ReadyFromClient, ::Room{.Id = room->Id},
                                   User{.Id = rival->id});
            const quint8 chair = *rival->present()->ChairNumber;
            for (quint8 cell = 0; cell < 9 && marks < 2; ++cell) {
                rival->send(
                    TodoEnum::TicTacToe_ActionFromClient,
                    gamelogic::TicTacToeAction{.RoomId = room->Id, .ChairNumber = chair, .CellIndex = cell});
                if (!rival->received.empty()) return void(++marks);
            }
            if (marks == 2) rival->send(TodoEnum::PeresentExitRoom, rival->place());
        });
    }

    Client friendsPhone{server()};
    int friendId = 0;
    QString friendsCode;
    std::unique_ptr<Player> rival;
    bool isReady = false;
    int marks = 0;
};

TEST_F(WholeWayTest, FromTheFirstPageToASecondDevice) {
    start();
    window().resize(Phones.last());
    user().wait(0.05);
    shot("journey-start");

    // Who it is, and who has sent them
    ASSERT_TRUE(waitFor(PanelType::PanelProfileFirstUpdate207));
    user().wait(0.8);
    ASSERT_TRUE(user().click("face1"));
    replace("firstName", "لیلا");
    page("name");
    ASSERT_TRUE(user().click("firstDone"));
    ASSERT_TRUE(user().waitFor("referralCode"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("referralCode"));
    user().type(friendsCode);
    page("code");
    ASSERT_TRUE(user().click("confirmCode"));
    EXPECT_TRUE(sees("کد معرفی با موفقیت ثبت شد"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    const int own = root().userData->user->Id;

    // The storyteller points at the lottery
    ASSERT_NO_FATAL_FAILURE(follow("LotteryBanner"));
    page("menu");

    // The daily gift
    qint64 coins = balance(platform::Unit::Coin);
    ASSERT_TRUE(user().click("dailyReward"));
    ASSERT_TRUE(user().waitFor("day1"));
    user().wait(1.5);
    page("gift");
    ASSERT_TRUE(user().click("day1"));
    ASSERT_TRUE(user().waitFor([&] { return balance(platform::Unit::Coin) > coins; }));
    user().wait(2); // the prize flies
    ASSERT_TRUE(isFree());
    ASSERT_TRUE(user().click("closeRewards"));
    user().wait(0.5);

    // A match for the chest and for a lottery ticket. The friend waits there
    server().run([this](platform::World& world) {
        world.server.settings.quickMatchWait = std::chrono::hours(1); // no bot takes the seat
        rival = std::make_unique<Player>(world, "negar");
        rival->game = 1;
        rival->quickMatch(1, true);
    });
    ASSERT_TRUE(tap("دوز"));
    ASSERT_TRUE(user().waitFor("playLottery"));
    user().wait(0.6);
    page("game");
    coins = balance(platform::Unit::Coin);
    const qint64 tickets = balance(platform::Unit::Ticket);
    ASSERT_TRUE(user().click("playLottery"));
    ASSERT_TRUE(waitFor(PanelType::PanelQuickMatch130));
    user().wait(0.3);
    shot("journey-match");
    ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }, 30));
    bool hasShot = false;
    ASSERT_TRUE(user().waitFor(
        [&] {
            rivalActs();
            tapOnBoard(user());
            if (marks == 1 && !std::exchange(hasShot, true)) page("table");
            return user().find("leaveButton") != nullptr;
        },
        60));
    user().wait(1);
    page("table-result");
    ASSERT_TRUE(user().click("leaveButton"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    // First a question, and not together with the storyteller
    ASSERT_TRUE(sees("برای ورود به لاتاری شمارتو وارد کن"));
    user().wait(2.5);
    EXPECT_FALSE(TutorialManager::Instance()->IsTutorialActive());
    page("phone-question");
    ASSERT_TRUE(tap("بعدا"));
    ASSERT_NO_FATAL_FAILURE(follow("gameResult")); // its last tap takes the prizes
    EXPECT_GT(balance(platform::Unit::Coin), coins);
    EXPECT_GT(balance(platform::Unit::Ticket), tickets);
    ASSERT_NO_FATAL_FAILURE(follow("DailyPrize")); // it only points
    ASSERT_TRUE(user().click("dailyReward"));
    ASSERT_TRUE(user().waitFor("closeRewards"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("closeRewards"));
    user().wait(0.5);

    // The ticket is in the lottery of that game
    ASSERT_TRUE(tap("دوز"));
    ASSERT_TRUE(user().waitFor("showLottery"));
    user().wait(0.6);
    ASSERT_TRUE(user().click("showLottery"));
    ASSERT_NO_FATAL_FAILURE(follow("LotteryPanel"));
    ASSERT_TRUE(user().waitFor("ownTickets"));
    user().wait(1);
    page("lottery-ticket");
    EXPECT_FALSE(user().find("ownTickets")->property("value").toString().startsWith("0"));
    user().key(Qt::Key_Escape);
    user().wait(0.5);
    if (isShown(PanelType::PanelGameInfo21)) user().key(Qt::Key_Escape);
    user().wait(0.5);

    // The friend asks for friendship, and writes
    server().run([&](platform::World& world) { world.friends.ask(friendId, own); });
    openTab(3);
    ASSERT_TRUE(tap("درخواست‌ها"));
    const QString accept = QStringLiteral("person%1/accept").arg(friendId);
    ASSERT_TRUE(user().waitFor(accept));
    user().wait(0.8);
    page("request");
    ASSERT_TRUE(user().click(accept));
    EXPECT_TRUE(sees("درخواست پذیرفته شد."));
    ASSERT_TRUE(isFree());
    const auto json = [](const QJsonObject& object) { return QJsonDocument(object).toJson(); };
    const qint64 chat = friendsPhone.post("/api/v2/conversations/instant", json({{"targetUserId", own}}))
                            .as<Velk::Model::Social::ConversationDto>()
                            .Id;
    const QString messages = QStringLiteral("/api/v2/conversations/%1/messages").arg(chat);
    friendsPhone.post(messages, json({{"typeId", 1}, {"body", "خوش آمدی لیلا! دوز بلدی؟"}}));
    ASSERT_TRUE(tap("گفتگوها"));
    const QString row = QStringLiteral("chat%1").arg(chat);
    ASSERT_TRUE(user().waitFor(row));
    // Above the page lies the news of it
    ASSERT_TRUE(user().waitFor([&] { return !user().findText("یک پیام جدید از نگار ستوده"); }));
    page("chats");
    ASSERT_TRUE(user().click(row));
    ASSERT_TRUE(sees("خوش آمدی لیلا! دوز بلدی؟"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("messageField"));
    user().type("همین الان از تو بردم!");
    ASSERT_TRUE(user().click("sendMessage"));
    ASSERT_TRUE(user().waitFor([&] {
        return friendsPhone.get(messages + "?before=0&size=9")
                   .as<Velk::Model::Social::MessageListResponse>()
                   .Messages.size() == 2;
    }));
    user().wait(0.5);
    page("chat");
    ASSERT_TRUE(user().click("closeConversation"));
    user().wait(0.5);

    openTab(1);
    ASSERT_NO_FATAL_FAILURE(follow("shop"));
    user().wait(0.6);
    page("shop");

    // A question to the support
    openTab(0);
    page("support");
    ASSERT_TRUE(user().click("supportTickets"));
    ASSERT_TRUE(waitFor(PanelType::PanelListTicket));
    ASSERT_TRUE(isFree());
    user().wait(0.5);
    page("no-tickets");
    ASSERT_TRUE(user().click("newTicket"));
    ASSERT_TRUE(waitFor(PanelType::PanelCreateTicket));
    ASSERT_TRUE(isFree());
    user().wait(0.5);
    replace("subject", "بلیت لاتاری");
    replace("NewTicket/text", "بلیت من کی قرعه‌کشی می‌شود؟");
    page("question");
    ASSERT_TRUE(user().click("sendTicket"));
    ASSERT_TRUE(waitFor(PanelType::PanelListTicket));
    ASSERT_TRUE(user().waitFor("ticket0"));
    ASSERT_TRUE(isFree());
    user().wait(0.5);
    ASSERT_TRUE(user().click("ticket0"));
    ASSERT_TRUE(user().waitFor("staffReply"));
    user().wait(0.5);
    page("answer");
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelListTicket));
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));

    // An address, so that nothing is lost with the phone
    user().wait(0.5);
    ASSERT_TRUE(user().click("header/profile"));
    ASSERT_TRUE(waitFor(PanelType::PanelUserProfile200));
    user().wait(0.8);
    page("profile");
    ASSERT_TRUE(user().click("editProfile"));
    ASSERT_TRUE(waitFor(PanelType::PanelUserProfileEdit201));
    user().wait(0.5);
    page("profile-edit");
    ASSERT_TRUE(user().click("editEmail"));
    ASSERT_TRUE(waitFor(PanelType::PanelProfileUpdateEmail206));
    user().wait(0.5);
    const QString address = "leila@example.com";
    replace("contactAddress", address);
    ASSERT_TRUE(user().click("sendCode"));
    ASSERT_TRUE(user().waitFor("contactCode"));
    replace("contactCode", QString::number(codeSentTo(address)));
    page("address");
    ASSERT_TRUE(user().click("verifyCode"));
    ASSERT_TRUE(user().waitFor([&] { return !isShown(PanelType::PanelProfileUpdateEmail206); }));
    coins = balance(platform::Unit::Coin);

    const auto expectEverything = [&] {
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        const User& now = *root().userData->user;
        EXPECT_EQ(now.Id, own);
        EXPECT_EQ(now.Name, "لیلا");
        EXPECT_EQ(now.Email, address);
        EXPECT_EQ(balance(platform::Unit::Coin), coins);
        user().wait(1);
        openTab(3);
        ASSERT_TRUE(user().waitFor(row));
        user().wait(0.8);
        ASSERT_TRUE(user().click(row));
        EXPECT_TRUE(sees("همین الان از تو بردم!"));
    };
    // Some days later, on this device and on another one
    server().run([&](platform::World& world) {
        User& user = world.accounts.get(own).user;
        user.RegisterDateTime = user.RegisterDateTime.addDays(-5);
    });
    start();
    window().resize(Phones.last());
    expectEverything();

    changeDevice();
    showsTutorials = false;
    start();
    window().resize(Phones.last());
    ASSERT_TRUE(waitFor(PanelType::PanelProfileFirstUpdate207));
    user().wait(0.8);
    ASSERT_TRUE(user().click("haveAccount"));
    ASSERT_TRUE(waitFor(PanelType::PanelGetOtpCode12));
    ASSERT_TRUE(tap("ایمیل"));
    replace("email", address);
    page("sign-in");
    ASSERT_TRUE(tap("کد را بفرست"));
    ASSERT_TRUE(waitFor(PanelType::PanelVerifyOtp14));
    user().wait(0.5);
    replace("code", QString::number(codeSentTo(address)));
    page("sign-in-code");
    ASSERT_TRUE(tap("ورود"));
    expectEverything();
    shot("journey-second-device");
}

} // namespace

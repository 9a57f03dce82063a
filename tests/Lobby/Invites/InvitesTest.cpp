/*
 * Plays invitations and social media rewards through the whole app: taps go to the real panels,
 * requests to a test server in the same process, and results are read from the screen, the balance
 * and the server's accounts. A recording phone takes the place of the device's links, clipboard,
 * share sheet and state, so that a test sees what was opened or shared and can send the app away
 * and back. Several players share one app in turn: changeDevice() followed by start() brings a new
 * one, while start() alone returns the same.
 */
#include "Core/Device/AppDevice.h"
#include "Games/BoardGames/Taps.h"
#include "Host/Device/RecordingDevice.h"
#include "Host/Preferences/Preferences.h"
#include "Host/Tasks/Detach.h"
#include "Lobby/Invites/ReferralController.h"
#include "Lobby/Invites/SocialMediaRewardController.h"
#include "Lobby/Rewards/RewardsFixture.h"
#include "Lobby/Rooms/Results/GameResultPopup.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "Platform/Shared/Client.h"

namespace {

class InvitesTest : public RewardsTest {
protected:
    void SetUp() override {
        // Only these four parts are replaced, and before start(), so that the app meets the
        // phone's from its first moment. They are shared with the phone, which is how comeBack()
        // reaches the app.
        appDevice().state = phone.state;
        appDevice().links = phone.links;
        appDevice().clipboard = phone.clipboard;
        appDevice().shareSheet = phone.shareSheet;
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        // Remembered because the current user changes once a test goes on as somebody else.
        own = root().userData->user->Id;
        user().wait(0.5);
    }
    void TearDown() override { appDevice() = kept; }
    //! Leaves for what was opened and comes back: both signals, as phones send them.
    void comeBack() {
        phone.state->setFocused(false);
        phone.state->setPaused(true);
        user().wait(0.3);
        phone.state->setPaused(false);
        phone.state->setFocused(true);
    }
    qint64 invitedBy(int id) {
        // Stays 0 when the account names no inviter; run() fills it in before it returns.
        qint64 inviter = 0;
        server().run([&](platform::World& world) { inviter = world.accounts.get(id).invitedBy; });
        return inviter;
    }

    //! A whole match of tic-tac-toe, from the menu and back to it.
    void playAMatch() {
        user().drag({270, 700}, {270, 250}); // the game is further down
        user().wait(1);
        ASSERT_TRUE(user().click("game7"));
        ASSERT_NO_FATAL_FAILURE(playOnline());
        ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }, 40));
        root().userData->user->SoundEffect = false;
        host::FrameClock& clock = host::FrameLoop::instance()->clock();
        clock.setTimeScale(20);
        for (int i = 0; !user().find("leaveButton"); ++i) {
            // Keeps a match that never ends from hanging the test.
            ASSERT_LT(i, 20000);
            tapOnBoard(user());
            user().wait(0.015);
            server().run([](platform::World& world) {
                // A wait of 0.015 s at twenty times the speed is 0.3 s of play, so the server's
                // clock keeps pace with the app's.
                world.server.clock.advance(TimeSpan::fromSeconds(0.3));
                world.hall.advance();
            });
        }
        // Back to normal before the waits below, which count on the usual length of the
        // animations.
        clock.setTimeScale(1);
        user().wait(1);
        ASSERT_TRUE(user().click("leaveButton"));
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        const auto* result = host::Scenes::instance()->find<GameResultPopup>(true);
        // The popup must have faded in completely before its button is tapped.
        ASSERT_TRUE(user().waitFor([&] { return result->isOpen() && result->fadeIn() == 1; }));
        ASSERT_TRUE(user().click("closeResult"));
        ASSERT_TRUE(user().waitFor([&] { return !result->isOpen(); }));
        // Undoes the first drag: 450 down after 450 up, so the menu stands as it was found.
        user().drag({270, 350}, {270, 800});
        user().wait(1);
    }

    host::RecordingDevice phone;
    const host::Device kept = appDevice();
};

TEST_F(InvitesTest, AFriendEntersTheCodeAndPlaysAndTheInviterIsPaidOnce) {
    // Kept so that the test can come back as the inviter after the friend's part.
    const QString device = DeviceIdentity::GetOrCreate();
    openHub();
    open(DailyRewardPanel::InviteFriend);
    const QString code = root().userData->user->ReferralCode;
    ASSERT_TRUE(sees(code));
    ASSERT_TRUE(isFree());
    user().wait(0.4);
    shot("44-invite-empty");
    ASSERT_TRUE(user().click("copyCode"));
    EXPECT_EQ(phone.clipboard->content, code);
    ASSERT_TRUE(user().click("shareCode"));
    ASSERT_EQ(phone.shareSheet->shared.size(), 1u);
    EXPECT_TRUE(phone.shareSheet->shared[0].first.contains(code));

    // The friend's phone: asked at the first start
    changeDevice();
    const int inviter = own;
    // With this a new player's start leads to the first update panel, where a code can be entered,
    // and not straight to the main menu.
    asksNewcomers = true;
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelProfileFirstUpdate207));
    panel<PanelBase>(PanelType::PanelProfileFirstUpdate207)->BackButtonClick();
    ASSERT_TRUE(user().waitFor("referralCode"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("referralCode"));
    user().type("nobody");
    ASSERT_TRUE(user().click("confirmCode"));
    EXPECT_TRUE(sees("این کد معرفی معتبر نیست."));
    ASSERT_TRUE(isFree());
    user().wait(0.5);
    shot("44-invite-code");
    ASSERT_TRUE(user().click("referralCode"));
    // Six steps back from the end remove just the six letters of "nobody". The error must go with
    // the edit, not only at the next confirmation.
    user().key(Qt::Key_End);
    for (int i = 0; i < 6; ++i)
        user().key(Qt::Key_Backspace);
    EXPECT_FALSE(user().findText("این کد معرفی معتبر نیست."));
    // A space in front and small letters must not matter, as people copy codes by hand.
    user().type(u' ' + code.toLower());
    ASSERT_TRUE(user().click("confirmCode"));
    EXPECT_TRUE(sees("کد معرفی با موفقیت ثبت شد"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    const int invited = root().userData->user->Id;
    EXPECT_EQ(invitedBy(invited), inviter);
    user().wait(1);
    // The code alone is not enough for this test: the friend also plays a match before the inviter
    // looks for the reward.
    playAMatch();
    openHub();
    open(DailyRewardPanel::InviteFriend);
    EXPECT_FALSE(user().find("enterCode")); // once only
    asksNewcomers = false;

    changeDevice();
    // Between changeDevice() and start(), so that the app signs in with the first phone's identity
    // and is the inviter again.
    host::Preferences::instance().setText(DeviceIdentity::PrefsKey, device);
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(0.5);
    openHub();
    open(DailyRewardPanel::InviteFriend);
    ASSERT_TRUE(user().waitFor([&] { return user().find("claimInvites")->isEnabled(); }));
    ASSERT_TRUE(isFree());
    user().wait(0.5);
    shot("44-invite");
    const qint64 before = balance(Unit::Coin);
    // The answer is lost, and the second tap finds nothing more
    server().faults().add({.route = "/api/v2/invites/claim", .times = 1, .drop = true, .takesEffect = true});
    ASSERT_TRUE(user().click("claimInvites"));
    ASSERT_TRUE(user().waitFor([&] { return balance(Unit::Coin) == before + 1000; }));
    EXPECT_TRUE(user().waitFor([&] { return shown("rewardCoins") == text(before + 1000); }));
    EXPECT_TRUE(user().waitFor([&] { return !user().find("claimInvites")->isEnabled(); }));
    EXPECT_EQ(balance(Unit::Coin), before + 1000);
}

TEST_F(InvitesTest, TheRewardOfEachOpenedLinkIsPaidOnceAtTheReturn) {
    openHub();
    open(DailyRewardPanel::SocialChannel);
    ASSERT_TRUE(user().waitFor("channel1/follow"));
    user().wait(1.2);
    shot("45-channels");
    const qint64 coins = balance(Unit::Coin), gems = balance(Unit::Gem);
    ASSERT_TRUE(user().click("channel1/follow"));
    ASSERT_TRUE(user().click("channel3/follow"));
    ASSERT_EQ(phone.links->opened.size(), 2u);
    user().wait(0.5);
    EXPECT_EQ(balance(Unit::Coin), coins); // not at the tap
    // A QPointer turns null when its item is deleted, so a list that was rebuilt is noticed even
    // if a new row took the same name.
    const QPointer<QQuickItem> row = user().find("channel2");
    comeBack();
    ASSERT_TRUE(row && user().find("channel2") == row) << "a claim's start leaves the rows where they are";
    EXPECT_FALSE(user().find("channel2/follow")->isEnabled());
    // The coins are read right after this without waiting, so their claim has to be through by the
    // time the gems arrive.
    ASSERT_TRUE(user().waitFor([&] { return balance(Unit::Gem) == gems + 20; }));
    EXPECT_EQ(balance(Unit::Coin), coins + 1000);
    EXPECT_TRUE(user().waitFor([&] { return shown("rewardCoins") == text(coins + 1000); }));
    ASSERT_TRUE(isFree());
    user().wait(1);
    shot("45-channels-claimed");
    comeBack();
    user().wait(1);
    EXPECT_EQ(balance(Unit::Coin), coins + 1000);

    // Without a connection the reward waits for the next return, also when the page was closed meanwhile
    server().faults().add({.route = "/api/v2/social-media-rewards", .drop = true});
    ASSERT_TRUE(user().click("channel2/follow"));
    comeBack();
    user().wait(1);
    server().faults().clear();
    EXPECT_EQ(balance(Unit::Coin), coins + 1000);
    ASSERT_TRUE(isFree());
    // Leaving the page and coming back must not lose the unpaid claim. The next return then pays
    // channel 2's 800 on top of the 1000.
    component<DailyRewardPanel>().select(DailyRewardPanel::MiningCoin);
    user().wait(0.3);
    component<DailyRewardPanel>().select(DailyRewardPanel::SocialChannel);
    user().wait(0.3);
    comeBack();
    EXPECT_TRUE(user().waitFor([&] { return balance(Unit::Coin) == coins + 1800; }));
}

TEST_F(InvitesTest, TheControllerAppliesACodeThatItIsGiven) {
    // A second client on the same server, without any screen, supplies an inviter whose code is
    // valid.
    Client friendsPhone(server());
    const int inviter = friendsPhone.logIn("friend");
    QString code;
    server().run([&](platform::World& world) { code = world.accounts.get(inviter).user.ReferralCode; });
    changeDevice();
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    openHub();
    open(DailyRewardPanel::InviteFriend);
    ASSERT_TRUE(user().waitFor("enterCode"));
    ASSERT_TRUE(isFree());
    auto& hub = component<ReferralController>();
    QStringList told;
    // Declared after told and so destroyed before it, which cuts the connections while the list
    // still exists.
    const QObject listener;
    QObject::connect(&hub, &ReferralController::OnError, &listener,
                     [&](int id) { told << QString::number(id); });
    QObject::connect(&hub, &ReferralController::OnCodeEntryHidden, &listener, [&] { told << "hidden"; });
    QObject::connect(&hub, &ReferralController::OnApplySucceeded, &listener, [&] { told << "applied"; });
    QObject::connect(&hub, &ReferralController::OnMeLoaded, &listener, [&] { told << "loaded"; });
    // The blank code ends with error 2030 alone and must not block the real one that follows at
    // once. For that one the entry is hidden first, then success is told, then the reloaded data.
    host::detach(hub.ApplyAsync("  "));
    host::detach(hub.ApplyAsync(code));
    ASSERT_TRUE(user().waitFor([&] { return !hub.IsApplyInFlight; }));
    EXPECT_EQ(told, QStringList({"2030", "hidden", "applied", "loaded"}));
    EXPECT_EQ(invitedBy(ownUserId()), inviter);
    EXPECT_FALSE(user().find("enterCode"));
}

TEST_F(InvitesTest, ACodeEntryHiddenForOneIsOfferedToTheNext) {
    Client friendsPhone(server());
    const int next = friendsPhone.logIn("friend");
    QString code;
    server().run([&](platform::World& world) {
        User& user = world.accounts.get(next).user;
        // The address lets the app sign in to this very account later on.
        user.Email = "next@example.com";
        code = user.ReferralCode;
    });
    changeDevice();
    asksNewcomers = true;
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelProfileFirstUpdate207));
    user().wait(1);
    ASSERT_TRUE(user().click("firstDone"));
    ASSERT_TRUE(user().waitFor("referralCode"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("referralCode"));
    user().type(code);
    ASSERT_TRUE(user().click("confirmCode"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(invitedBy(root().userData->user->Id), next);
    // From here on a start leads to the main menu again.
    asksNewcomers = false;
    user().wait(0.5);
    openHub();
    open(DailyRewardPanel::InviteFriend);
    EXPECT_FALSE(user().find("enterCode"));

    // Somebody else signs in on the same phone
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(1);
    ASSERT_TRUE(user().click("menuButton"));
    ASSERT_TRUE(user().waitFor("sideMenu/signIn"));
    user().wait(1.5);
    ASSERT_TRUE(user().click("sideMenu/signIn"));
    askForCode("next@example.com");
    ASSERT_TRUE(tap("ورود"));
    // A new player may choose a picture and a name, or go on without
    for (const auto type :
         {PanelType::PanelUserProfilePicChoice203, PanelType::PanelProfileUpdateUsername204}) {
        ASSERT_TRUE(waitFor(type));
        user().key(Qt::Key_Escape);
    }
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    // Makes sure that the sign-in reached the prepared account, who has entered no code yet, and
    // did not leave the first player in place.
    ASSERT_EQ(root().userData->user->Id, next);
    user().wait(0.5);
    openHub();
    open(DailyRewardPanel::InviteFriend);
    EXPECT_TRUE(user().waitFor("enterCode"));
}

} // namespace

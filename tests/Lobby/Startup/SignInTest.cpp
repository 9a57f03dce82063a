#include "Lobby/Login/OtpPanel.h"
#include "Lobby/Login/PanelFirstPanel.h"
#include "Lobby/Login/VerifyOtpCode.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "UI/Connection/NetworkConnectionCheck.h"
#include "UI/Theme/Theme.h"

#include <QWebSocket>

namespace {

class SignInTest : public LobbyTest {
protected:
    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        UiManager::Instance()->ShowPanel(PanelType::PanelLogin11);
        user().wait(0.2);
        shot("login");
    }
};

TEST_F(SignInTest, WhoTurnsBackIsTheUserOfBefore) {
    const int before = root().userData->user->Id;
    ASSERT_TRUE(tap("ورود با کد یک‌بارمصرف"));
    ASSERT_TRUE(tap("کد را بفرست"));
    ASSERT_NE(root().userData->user->Id, before);
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelLogin11));
    panel<PanelFirstPanel>(PanelType::PanelLogin11)->ShowMainMenu();
    ASSERT_TRUE(isShown(PanelType::PanelMainMenu20));
    EXPECT_EQ(root().userData->user->Id, before);
}

TEST_F(SignInTest, WhoIsLedAwayIsTheUserOfBefore) {
    const int before = ownUserId();
    server().run([](platform::World& world) {
        world.accounts.get(platform::Accounts::FirstPlayer).user.Email = "arash@example.org";
    });
    askForCode("arash@example.org");
    // As a notification or a banner does
    UiManager::Instance()->ShowMainMenu();
    EXPECT_EQ(ownUserId(), before);
}

TEST_F(SignInTest, ByOneTimeCode) {
    constexpr int owner = platform::Accounts::FirstPlayer;
    server().run([](platform::World& world) { world.accounts.get(owner).user.PhoneNumber = "09123456789"; });
    ASSERT_TRUE(tap("ورود با کد یک‌بارمصرف"));
    ASSERT_TRUE(waitFor(PanelType::PanelGetOtpCode12));
    ASSERT_TRUE(tap("کد را بفرست"));
    EXPECT_TRUE(sees("شماره‌ی موبایل درست نیست"));
    ASSERT_TRUE(user().click("phone"));
    user().type("۹۱۲۳۴۵۶۷۸۹ ");
    shot("login-phone");
    // Impatient fingers send one code only
    user().key(Qt::Key_Return);
    user().key(Qt::Key_Return);
    ASSERT_TRUE(waitFor(PanelType::PanelVerifyOtp14));
    EXPECT_TRUE(sees("‎۰۹۱۲ ۳۴۵ ۶۷۸۹"));
    shot("login-code");
    user().wait(1);
    ASSERT_TRUE(tap("ورود"));
    EXPECT_TRUE(sees("این دکمه غیرفعال است!")) << "there is no code yet";
    user().wait(0.3);
    shot("login-disabled");

    const int code = codeSentTo("09123456789");
    ASSERT_TRUE(user().click("code"));
    user().type(QString::number(code == 9999 ? 1000 : code + 1));
    user().key(Qt::Key_Return);
    EXPECT_TRUE(sees("ورود انجام نشد. کد و اتصالت را بررسی کن."));

    // Asked for again, the code is still good and its time runs on; and what is typed takes the place of the
    // wrong one
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    UiManager::Instance()->ShowPanel(PanelType::PanelGetOtpCode12);
    user().wait(0.2);
    user().type("09123456789");
    ASSERT_TRUE(tap("کد را بفرست"));
    ASSERT_TRUE(waitFor(PanelType::PanelVerifyOtp14));
    EXPECT_FALSE(panel<VerifyOtpCode>(PanelType::PanelVerifyOtp14)->countdown().isEmpty());
    user().wait(0.2);
    user().type("9999");
    ASSERT_TRUE(tap("ورود"));
    EXPECT_TRUE(sees("ورود انجام نشد. کد و اتصالت را بررسی کن."));
    shot("login-wrong-code");
    user().type(Theme::persianNumbers(QString::number(code)));
    ASSERT_TRUE(tap("ورود"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(root().userData->user->Id, owner);
}

TEST_F(SignInTest, WhoseAccountIsOpenElsewhereMayUseAnother) {
    constexpr int another = platform::Accounts::FirstPlayer;
    server().run(
        [](platform::World& world) { world.accounts.get(another).user.Email = "arash@example.org"; });
    const auto isOnline = [] { return NetworkConnectionCheck::isAppOnline(); };
    ASSERT_TRUE(user().waitFor(isOnline));
    ObjectForSend login(ObjectForSend::TodoEnum::Authenticate);
    login.objectData.append(root().userData->token->AccessToken);
    QWebSocket elsewhere;
    elsewhere.open(QUrl(QStringLiteral("ws://127.0.0.1:%1/Echo?objectForSend=%2")
                            .arg(server().port())
                            .arg(QString::fromLatin1(QUrl::toPercentEncoding(login.ToJson())))));
    ASSERT_TRUE(user().waitFor([&] { return !isOnline(); }));

    const QString notice = "حسابت جای دیگری باز است";
    EXPECT_FALSE(sees(notice, 1)) << "he is about to sign in";
    panel<PanelFirstPanel>(PanelType::PanelLogin11)->ShowMainMenu();
    ASSERT_TRUE(sees(notice));
    expectFits("account-elsewhere", {{412, 915}, {540, 960}});
    ASSERT_TRUE(tap("با حساب دیگری وارد شو"));
    ASSERT_TRUE(waitFor(PanelType::PanelGetOtpCode12));
    user().wait(0.3);
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelLogin11));
    user().wait(0.3);
    askForCode("arash@example.org");
    ASSERT_TRUE(tap("ورود"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_TRUE(user().waitFor(isOnline));
    EXPECT_EQ(ownUserId(), another);
    EXPECT_FALSE(sees(notice, 1));
    EXPECT_EQ(elsewhere.state(), QAbstractSocket::ConnectedState) << "nobody was thrown out";
}

TEST_F(SignInTest, AsGuest) {
    const int guest = root().userData->user->Id;
    ASSERT_TRUE(tap("ورود مهمان"));
    ASSERT_TRUE(waitFor(PanelType::PanelGuest15));
    shot("login-guest");
    server().faults().add({.route = "/api/v2/auth/authenticate", .status = 400});
    ASSERT_TRUE(tap("شروع"));
    const QString failure = "ورود انجام نشد. اتصالت را بررسی کن.";
    ASSERT_TRUE(sees(failure));
    server().faults().clear();
    UiManager::Instance()->ShowPanel(PanelType::PanelLogin11);
    ASSERT_TRUE(tap("ورود مهمان"));
    ASSERT_TRUE(sees("شروع"));
    EXPECT_FALSE(sees(failure, 0)) << "that was another visit";
    ASSERT_TRUE(tap("شروع"));
    // A new player may choose a picture and a name, or go on without
    ASSERT_TRUE(waitFor(PanelType::PanelUserProfilePicChoice203));
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelProfileUpdateUsername204));
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    EXPECT_EQ(root().userData->user->Id, guest);
}

TEST_F(SignInTest, OnlyWhoHasNoAddressIsToldWhatHeLosesBeforeTheCodeIsAskedFor) {
    const int id = root().userData->user->Id;
    ASSERT_TRUE(tap("ورود با کد یک‌بارمصرف"));
    ASSERT_TRUE(user().waitFor("guestWarning"));
    ASSERT_TRUE(tap("کد را بفرست"));
    ASSERT_TRUE(sees("شماره‌ی موبایل درست نیست"));
    expectFits("sign-in-as-guest", {{360, 640}, {600, 800}, {540, 960}});
    shot("login-guest-warning");
    user().key(Qt::Key_Escape);
    ASSERT_TRUE(tap("ورود با کد یک‌بارمصرف"));
    EXPECT_TRUE(user().waitFor("guestWarning")) << "also at the second try";
    ASSERT_TRUE(user().click("privacy"));
    ASSERT_TRUE(sees("چه چیزی نگه می‌داریم؟"));
    shot("privacy");

    server().run([&](platform::World& world) { world.accounts.get(id).user.Email = "me@example.com"; });
    SetUp();
    for (int attempt = 0; attempt < 2; ++attempt) {
        ASSERT_TRUE(tap("ورود با کد یک‌بارمصرف"));
        ASSERT_TRUE(tap("کد را بفرست"));
        EXPECT_EQ(user().find("guestWarning"), nullptr);
        user().key(Qt::Key_Escape);
    }
}

} // namespace

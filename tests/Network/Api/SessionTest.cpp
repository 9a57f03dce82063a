#include "Core/Device/AppDevice.h"
#include "Host/Preferences/Preferences.h"
#include "Host/Tasks/Detach.h"
#include "Network/Api/ApiFixture.h"
#include "Network/Api/WebApiClient/AuthOtpRules.h"
#include "Network/Api/WebApiClient/AuthSession.h"
#include "Network/Api/WebApiClient/AuthV2Error.h"
#include "Network/Api/WebApiClient/DeviceIdentity.h"
#include "Network/Api/WebApiClient/ReferralEligibility.h"
#include "Network/Api/WebApiClient/TokenApi.h"
#include "Network/Api/WebApiClient/UserApi.h"

class RecordingSocket : public AccountSocket {
public:
    int AccountGeneration() const override { return generation; }
    void InvalidateAccountSession() override { ++generation; }
    void Connect(const QString& accessToken, const QString&, int userId) override {
        ++generation;
        connections << QString("%1:%2").arg(userId).arg(accessToken);
    }
    void Disconnect() override { ++generation; }

    int generation = 0;
    QStringList connections;
};

static bool hasLogins = false; // of this process

class SessionTest : public ApiTest {
protected:
    SessionTest() {
        app.findSocket = [this] { return &socket; };
        hasLogins = true;
    }
    static LoginResponseV2 login(int userId, const QString& accessToken) {
        return {.userId = userId,
                .accessToken = accessToken,
                .refreshToken = "r",
                .user = std::make_shared<User>(User{.Id = userId, .Username = "from login"})};
    }
    void answerJson(const QByteArray& json) { server.answer(ScriptedServer::response("200 OK", json, "")); }
    UserData& data() { return *app.userData(); }

    RecordingSocket socket;
};

TEST_F(SessionTest, ALoginIsStoredAndConnects) {
    app.syncNotifications = []() -> QCoro::Task<> { throw std::runtime_error("no schedule"); };
    answerJson(R"({"Id":8,"Username":"from server"})");
    wait(AuthSession::ApplyAsync(app, login(8, "new")));
    EXPECT_EQ(data().token->AccessToken, "new");
    EXPECT_EQ(data().user->Username, "from server");
    EXPECT_EQ(files->LoadTokenFromFile()->AccessToken, "new");
    QString stored; // in the background
    for (int i = 0; i < 200 && stored != "from server"; ++i) {
        const auto user = wait(files->LoadUserFromFileAsync());
        stored = user ? user->Username : QString();
    }
    EXPECT_EQ(stored, "from server");
    EXPECT_EQ(socket.connections, QStringList("8:new"));
    EXPECT_TRUE(isLogged("[AuthSession] notification schedule skipped: no schedule"));

    wait(AuthSession::ApplyAsync(app, {}));
    EXPECT_EQ(data().token->AccessToken, "new");
}

TEST_F(SessionTest, AnswersOfAnEarlierAccountAreDropped) {
    // Another account signs in while the server still works on the first one's requests
    const auto switchAccount = [this] { data().token = Token{.UserId = 9, .AccessToken = "nine"}; };
    server.handle = [&](const ReceivedRequest&, QTcpSocket& connection) {
        switchAccount();
        data().user = std::make_shared<User>(User{.Id = 9});
        connection.write(ScriptedServer::response("200 OK", R"({"Id":8})", ""));
    };
    wait(AuthSession::ApplyAsync(app, login(8, "eight")));
    EXPECT_EQ(data().user->Id, 9);
    EXPECT_EQ(socket.connections, QStringList());

    data().token->UserId = 8;
    EXPECT_FALSE(wait(UserApi(app).UpdateSetting(std::make_shared<User>(User{.Id = 8}))));
    EXPECT_EQ(data().user->Id, 9);

    // The same account, but another session
    data().token->UserId = 9;
    server.handle = [&](const ReceivedRequest&, QTcpSocket& connection) {
        socket.InvalidateAccountSession();
        connection.write(ScriptedServer::response("200 OK", R"({"Id":8})", ""));
    };
    wait(AuthSession::RefreshMeAsync(app));
    EXPECT_EQ(data().user->Id, 9);
}

TEST_F(SessionTest, UpdatesStoreAUserButNeverNone) {
    answerJson("null");
    const auto edited = std::make_shared<User>(User{.Id = 7});
    EXPECT_TRUE(wait(UserApi(app).UpdateUser(edited)));
    EXPECT_EQ(data().user, edited);
    EXPECT_TRUE(wait(UserApi(app).UpdateUser(nullptr)));
    EXPECT_EQ(data().user, edited);
    EXPECT_EQ(server.requests[1].body, "{}");
}

TEST_F(SessionTest, ARefreshTokenIsKeptForItsUserOnly) {
    AuthSession::ApplyTokenPair(app, Token{.UserId = 7, .AccessToken = "a", .RefreshToken = ""});
    EXPECT_EQ(data().token->RefreshToken, "refresh");
    EXPECT_TRUE(isLogged("ApplyTokenPair kept existing refresh token"));
    AuthSession::ApplyTokenPair(app, Token{.UserId = 8, .AccessToken = "b", .RefreshToken = ""});
    EXPECT_EQ(data().token->RefreshToken, "");
}

TEST_F(SessionTest, ALoginWithoutAccessTokenChangesNothing) {
    answerJson(R"({"userId":7,"accessToken":""})");
    const auto login = wait(TokenApi(app).AuthenticateDeviceAsync());
    EXPECT_TRUE(login.IsSuccess());
    EXPECT_FALSE(login.Value());
    EXPECT_FALSE(wait(TokenApi(app).VerifyOtp(GetOtpType::guid, nullptr)));
    EXPECT_FALSE(wait(TokenApi(app).GetNewToken("refresh")));
    EXPECT_EQ(data().token->AccessToken, "access");

    answerJson(R"({"userId":7,"accessToken":"x"})");
    EXPECT_TRUE(wait(TokenApi(app).GetNewToken("refresh")));
    EXPECT_EQ(data().token->AccessToken, "x");
    EXPECT_EQ(server.requests.last().header("Authorization"), "Bearer refresh");
}

TEST_F(SessionTest, TheOlderCheckRenewsATokenInItsLastDay) {
    const DateTime now(2026, 3, 1);
    const struct {
        int accessLeft, refreshLeft; //!< in seconds
        bool isValid;
        const char* kept;
    } cases[] = {{86401, 0, true, "access"}, {86400, 86400, false, "access"}, {86400, 86401, true, "new"}};
    answerJson(R"({"userId":7,"accessToken":"new"})");
    TokenApi tokens(app);
    for (const auto& [accessLeft, refreshLeft, isValid, kept] : cases) {
        const Token stored{.RefreshToken = "refresh",
                           .AccessTokenExpiration = now.addSeconds(accessLeft),
                           .RefreshTokenExpiration = now.addSeconds(refreshLeft)};
        EXPECT_EQ(wait(stored.ValidationToken(tokens, now)), isValid) << accessLeft << ' ' << refreshLeft;
        EXPECT_EQ(data().token->AccessToken, kept);
    }
    EXPECT_EQ(server.requests.size(), 1);
}

TEST_F(SessionTest, ACodeRequestNotesWhenTheNextMayFollow) {
    data().user = std::make_shared<User>(User{.Id = 7});
    const auto typed =
        std::make_shared<User>(User{.PhoneNumber = "1", .PhoneNumberNotConfirmed = "09121234567"});
    answerJson(R"({"otpRetryAt":"2030-01-02T03:04:05Z"})");
    EXPECT_TRUE(wait(TokenApi(app).GetOtp(GetOtpType::PhoneNumber, typed)));
    EXPECT_TRUE(server.requests[0].body.contains(R"("phone":"09121234567")"));
    EXPECT_EQ(data().user->PhoneNumberOtpExp, DateTime(2030, 1, 2, 3, 4, 5));
    EXPECT_EQ(data().user->getOtpType, GetOtpType::PhoneNumber);

    answerJson("{}");
    EXPECT_TRUE(wait(TokenApi(app).GetOtp(GetOtpType::EmailAddress, QString("a@b"))));
    EXPECT_NEAR((*data().user->EmailOtpExp - DateTime::utcNow()).totalSeconds(), 120, 5);
}

TEST(AuthRules, CodesAndTexts) {
    for (const char* text : {"0123", "123", "12345", "    ", "", "+123", " 123", "12a4", "-123"}) {
        int otp = 1;
        EXPECT_FALSE(AuthOtpRules::TryParseOtp(text, otp)) << text;
        EXPECT_EQ(otp, 0);
    }
    int otp = 0;
    EXPECT_TRUE(AuthOtpRules::TryParseOtp("1234", otp));
    EXPECT_EQ(otp, 1234);

    const auto text = [](int status, const char* body) {
        return AuthV2Error::ToFa(ApiOutcome::Fail(ApiErrorKind::Http, "x", status, body));
    };
    EXPECT_EQ(text(400, R"({"code":1106})"), "کد واردشده اشتباه است.");
    EXPECT_EQ(text(401, R"({"code":1106})"), "نشست شما منقضی شده. دوباره وارد شوید.");
    EXPECT_EQ(text(400, R"({"status":400,"code":0})"), "انجام این عملیات ممکن نشد.");
    EXPECT_EQ(text(400, R"({"status":0,"code":0,"msg":""})"), "خطا در ارتباط با سرور");
}

TEST(DeviceIdentity, IsMadeOnceAndKept) {
    auto& preferences = host::Preferences::instance();
    preferences.remove(DeviceIdentity::PrefsKey);
    const QString id = DeviceIdentity::GetOrCreate();
    EXPECT_GE(id.size(), 32);
    EXPECT_EQ(preferences.getText(DeviceIdentity::PrefsKey), id);
    preferences.setText(DeviceIdentity::PrefsKey, "stored");
    EXPECT_EQ(DeviceIdentity::GetOrCreate(), "stored");
}

TEST(ReferralEligibility, AnOfflineStartGoesByTheLastLogin) {
    if (hasLogins) GTEST_SKIP() << "needs a process of its own";
    host::Preferences::instance().setInt("velk.invite.canEnter.5", 1);
    EXPECT_TRUE(ReferralEligibility::ShouldShowCodeEntry(5));
    EXPECT_FALSE(ReferralEligibility::ShouldShowCodeEntry(4));
    EXPECT_FALSE(ReferralEligibility::ShouldShowCodeEntry(0));
}

TEST(ReferralEligibility, HidingOutranksTheServer) {
    ReferralEligibility::ApplyFromAuthenticate(0, true);
    EXPECT_TRUE(ReferralEligibility::ShouldShowCodeEntry(0));
    ReferralEligibility::ApplyFromAuthenticate(6, true);
    EXPECT_TRUE(ReferralEligibility::ShouldShowCodeEntry(6));
    ReferralEligibility::HideCodeEntry(6);
    EXPECT_FALSE(ReferralEligibility::ShouldShowCodeEntry(5));
    ReferralEligibility::ApplyFromAuthenticate(6, true);
    EXPECT_FALSE(ReferralEligibility::ShouldShowCodeEntry(6));
    EXPECT_EQ(host::Preferences::instance().getInt("velk.invite.canEnter.6", 9), 0);
}

#include "Host/Frame/DeviceTime.h"
#include "Network/Socket/Core/SocketTime.h"
#include "SocketFixture.h"

#include <gmock/gmock.h>

using namespace Network;
using testing::AllOf;
using testing::Ge;
using testing::Le;

namespace {

//! One client, user 1, and what it and the server see. Messages carry a number.
class OneClientTest : public SocketTest {
protected:
    OneClientTest() {
        hub.on(TodoEnum::AddMessage, [this](const platform::SocketCall& call) {
            atServer << QString::number(call.payload<int>());
        });
    }
    ~OneClientTest() override { driver->services.clear(); }

    void start(const SocketConfig& config = {}, TokenAccess tokens = {}) {
        service = makeService(config, std::move(tokens));
        QObject::connect(service.get(), &SocketService::OnReliableMessagesDropped,
                         [this](const ReliableDropReport& report) {
                             reports << QString("%1 %2").arg(nameOf(report.Reason)).arg(report.Count);
                         });
        QObject::connect(service.get(), &SocketService::OnReconnectFailed, [this] { reports << "given up"; });
        service->Connect("1", "refresh", 1);
    }
    bool isOnline() { return service->State().IsAuthenticated() && hub.isOnline(1); }
    void send(int number, bool reliable = true) {
        service->Send(platform::SocketHub::message(TodoEnum::AddMessage, number), reliable);
    }
    void loseConnection() {
        network.refuses = true;
        network.cut(1, true);
        ASSERT_TRUE(runUntil([this] { return service->State().IsReconnecting(); }));
    }

    QStringList atServer, atClient, reports;
    std::unique_ptr<SocketService> service; // tells of what it drops until its end
};

struct Case {
    const char* name;
    SocketConfig config;
    std::function<QStringList(class ServiceCases&)> run;
    QStringList expected;
    friend void PrintTo(const Case& value, std::ostream* out) { *out << value.name; }
};

class ServiceCases : public OneClientTest, public testing::WithParamInterface<Case> {
public:
    //! What `list` gains in each frame in which it gains something.
    QStringList gainsPerFrame(const QStringList& list, qsizetype total) {
        QStringList gains;
        runUntil([&, before = list.size()]() mutable {
            if (list.size() > before) gains << QString::number(list.size() - before);
            before = list.size();
            return before == total;
        });
        return gains;
    }
    using OneClientTest::atClient;
    using OneClientTest::atServer;
    using OneClientTest::hub;
    using OneClientTest::loseConnection;
    using OneClientTest::network;
    using OneClientTest::reports;
    using OneClientTest::run;
    using OneClientTest::runUntil;
    using OneClientTest::send;
    using OneClientTest::service;
    using OneClientTest::TodoEnum;
};

//! Notes that it was called, and fails if told to.
struct Listener : ISocketObserver {
    Listener(QStringList& calls, QString name, bool fails = false) : calls(calls), name(name), fails(fails) {}
    void take(const ObjectForSend&) {
        calls << name;
        if (fails) throw std::runtime_error("a handler that fails");
    }
    void OnMessageReceived(const ObjectForSend& message) override { take(message); }
    void OnConnected() override {}
    void OnDisconnected(const QString&) override {}
    void OnAuthenticated() override {}
    void OnReconnecting(int) override {}
    void OnError(const QString&) override {}

    QStringList& calls;
    QString name;
    bool fails;
};

QStringList handlerOrder(ServiceCases& test) {
    Listener first(test.atClient, "global 1"), second(test.atClient, "global 2", true);
    Listener observer1(test.atClient, "observer 1"), observer2(test.atClient, "observer 2", true);
    Listener code1(test.atClient, "code 1"), code2(test.atClient, "code 2", true),
        other(test.atClient, "other code");
    auto& registry = test.service->ObserverRegistry();
    registry.RegisterTodoHandler(ServiceCases::TodoEnum::AddMessage, {&code1, &Listener::take});
    registry.RegisterTodoHandler(ServiceCases::TodoEnum::AddMessage, {&code2, &Listener::take});
    registry.RegisterTodoHandler(ServiceCases::TodoEnum::UpdateMessage, {&other, &Listener::take});
    registry.Register(&observer1);
    registry.Register(&observer2);
    registry.RegisterGlobalHandler({&first, &Listener::take});
    registry.RegisterGlobalHandler({&second, &Listener::take});
    registry.RegisterGlobalHandler({&first, &Listener::take}); // already there
    test.hub.send(1, platform::SocketHub::message(ServiceCases::TodoEnum::AddMessage, 1));
    test.run(3); // long enough for a repetition, had it not been acknowledged
    registry.Clear();
    return test.atClient;
}

QStringList inboundLimit(ServiceCases& test) {
    Listener listener(test.atClient, "message");
    test.service->ObserverRegistry().RegisterGlobalHandler({&listener, &Listener::take});
    for (int i = 0; i < 10; ++i)
        test.hub.send(1, platform::SocketHub::message(ServiceCases::TodoEnum::AddMessage, i));
    const QStringList gains = test.gainsPerFrame(test.atClient, 10);
    test.service->ObserverRegistry().Clear();
    return gains;
}

QStringList heldMessages(ServiceCases& test, int count, double heldSeconds, qsizetype arriving) {
    test.loseConnection();
    for (int i = 1; i <= count; ++i)
        test.send(i);
    test.run(heldSeconds);
    test.network.refuses = false;
    return test.gainsPerFrame(test.atServer, arriving);
}

INSTANTIATE_TEST_SUITE_P(
    Socket, ServiceCases,
    testing::Values(Case{"HandlersNewestFirstWhateverFails",
                         {},
                         handlerOrder,
                         {"global 2", "global 1", "observer 2", "observer 1", "code 2", "code 1"}},
                    Case{"InboundLimit", {}, inboundLimit, {"4", "4", "2"}},
                    Case{"HeldMessagesGoOutFourAFrame",
                         {},
                         [](ServiceCases& test) { return heldMessages(test, 6, 0, 6) + test.atServer; },
                         {"4", "2", "1", "2", "3", "4", "5", "6"}},
                    Case{"TooManyHeld",
                         {.MaxQueuedSendsDuringReconnect = 2},
                         [](ServiceCases& test) {
                             return heldMessages(test, 3, 0, 2) + test.atServer + test.reports;
                         },
                         {"2", "2", "3", "QueueCapacity 1"}},
                    Case{"HeldForTooLong",
                         {.QueuedSendTTL = 5},
                         [](ServiceCases& test) {
                             test.loseConnection();
                             test.send(1);
                             test.send(2);
                             test.run(3);
                             test.send(3);
                             test.run(3);
                             test.network.refuses = false;
                             test.run(10);
                             return test.atServer + test.reports;
                         },
                         {"3", "QueuedTtl 2"}},
                    Case{"UnreliableIsNotHeld",
                         {},
                         [](ServiceCases& test) {
                             test.loseConnection();
                             test.send(1, false);
                             test.send(2);
                             test.network.refuses = false;
                             test.run(10);
                             return test.atServer;
                         },
                         {"2"}},
                    Case{"NothingOvertakesWhatWasNotAcknowledged",
                         {},
                         [](ServiceCases& test) {
                             test.network.cut(1, false); // it will not arrive, and nobody knows yet
                             test.send(1);
                             test.run(0.2);
                             test.network.cut(1, true);
                             test.run(0.1);
                             test.send(2);
                             test.runUntil([&] { return test.service->State().IsAuthenticated(); });
                             test.send(3);
                             test.run(5);
                             return test.atServer;
                         },
                         {"1", "2", "3"}},
                    Case{"MoreThanTheQueueTakes",
                         {.OutboundQueueCapacity = 2},
                         [](ServiceCases& test) {
                             for (int i = 1; i <= 5; ++i)
                                 test.send(i);
                             test.run(0.1);
                             test.send(6);
                             test.run(5);
                             return test.atServer + test.reports;
                         },
                         {"1", "2", "3", "4", "5", "6"}},
                    Case{"NeverAcknowledged",
                         {},
                         [](ServiceCases& test) {
                             test.network.stall(1, 100);
                             test.send(1);
                             test.run(7);
                             return test.reports;
                         },
                         {"MaxRetry 1"}},
                    Case{"Logout",
                         {},
                         [](ServiceCases& test) {
                             test.loseConnection();
                             test.send(1);
                             test.service->Disconnect();
                             test.service->Send(ObjectForSend(ServiceCases::TodoEnum::AddMessage));
                             return test.reports;
                         },
                         {"Logout 1"}}),
    [](const auto& info) { return info.param.name; });

TEST_P(ServiceCases, Gives) {
    start(GetParam().config);
    ASSERT_TRUE(runUntil([this] { return isOnline(); }, 1));
    EXPECT_EQ(GetParam().run(*this), GetParam().expected);
}

TEST_F(OneClientTest, AServerThatNeverAnswersIsLeftAfterTheLimit) {
    network.isMute = true;
    start();
    run(9);
    EXPECT_EQ(network.connectsSeen, 1);
    network.isMute = false;
    EXPECT_TRUE(runUntil([this] { return isOnline(); }, 2));
}

TEST_F(OneClientTest, AFirstConnectionThatHangsIsTriedAgain) {
    network.hangs = true;
    start();
    run(15.5);
    EXPECT_EQ(network.connectsSeen, 2);
    network.hangs = false;
    EXPECT_TRUE(runUntil([this] { return isOnline(); }, 20));
}

TEST_F(OneClientTest, ReconnectingSlowsDownAndIsGivenUpOnce) {
    start({.MaxReconnectAttempts = 6});
    ASSERT_TRUE(runUntil([this] { return isOnline(); }));
    loseConnection();
    send(1);
    // Waits of 0, 0.5, 0.75, 1.125, 1.7 and 2.5 s, and a moment for each refusal
    run(6);
    EXPECT_EQ(reports, QStringList());
    run(3);
    EXPECT_EQ(reports, QStringList({"FinalReconnectFailure 1", "given up"}));
    EXPECT_EQ(network.connectsSeen, 7);
    EXPECT_EQ(service->State().CurrentState(), ConnectionState::Disconnected);
    run(60);
    EXPECT_EQ(network.connectsSeen, 7);
}

TEST_F(OneClientTest, AnAttemptThatIsGivenUpNeverSucceeds) {
    start({.MaxReconnectLifetime = 10});
    ASSERT_TRUE(runUntil([this] { return isOnline(); }));
    network.hangs = true;
    network.cut(1, true);
    ASSERT_TRUE(runUntil([this] { return reports == QStringList{"given up"}; }));
    network.hangs = false;
    run(1);
    EXPECT_EQ(service->State().CurrentState(), ConnectionState::Disconnected);
    service->Connect("1", "refresh", 1);
    EXPECT_TRUE(runUntil([this] { return isOnline(); }, 1));
}

TEST_F(OneClientTest, AServerThatKicksAtOnceIsNotHammered) {
    start();
    for (double passed = 0; passed < 30; passed += FrameSeconds) {
        frame();
        if (isOnline()) hub.disconnect(1, "Connected from elsewhere");
    }
    EXPECT_THAT(network.connectsSeen, AllOf(Ge(8), Le(14)));
}

TEST_F(OneClientTest, WhoIsTakenOverComesBackByWishAlone) {
    start();
    ASSERT_TRUE(runUntil([this] { return isOnline(); }));
    QObject::connect(service.get(), &SocketService::OnTakenOver, [this] { reports << "taken over"; });
    const auto second = makeService();
    second->Connect("1", "refresh", 1);
    // Nor when the app returns to the front before it has heard of it
    for (int i = 0; i < 300; ++i) {
        network.advance(FrameSeconds);
        service->ProbeConnectionAfterResume();
        loop.step(FrameSeconds);
    }
    const int connects = network.connectsSeen;
    run(60);
    EXPECT_EQ(reports, QStringList{"taken over"});
    EXPECT_EQ(network.connectsSeen, connects);
    EXPECT_EQ(service->State().CurrentState(), ConnectionState::Disconnected);
    EXPECT_TRUE(second->State().IsAuthenticated());

    service->Connect("1", "refresh", 1);
    EXPECT_TRUE(runUntil([&] {
        return service->State().IsAuthenticated() &&
               second->State().CurrentState() == ConnectionState::Disconnected;
    }));
    driver->services.clear();
}

TEST_F(OneClientTest, AnAnswerThatArrivesWithTheEndOfItsConnectionIsVoid) {
    int kicks = 3;
    hub.onPresence([&](int user, bool isOnline) {
        if (isOnline && kicks-- > 0) hub.disconnect(user, "kick");
    });
    start();
    EXPECT_TRUE(runUntil([this] { return isOnline(); }));
    EXPECT_LT(kicks, 0);
}

TEST_F(OneClientTest, ADeadConnectionIsNoticedByPingsOrWhenTheAppReturns) {
    start();
    ASSERT_TRUE(runUntil([this] { return isOnline(); }));
    const auto secondsUntilBack = [this] {
        const int before = network.connectsSeen;
        const double start = loop.clock().time();
        EXPECT_TRUE(runUntil([&] { return network.connectsSeen > before && isOnline(); }));
        return loop.clock().time() - start;
    };
    network.cut(1, false);
    EXPECT_LT(secondsUntilBack(), 22);
    network.cut(1, false);
    service->ProbeConnectionAfterResume();
    EXPECT_LT(secondsUntilBack(), 3);
}

// Tokens

struct RefreshCase {
    const char* name;
    double secondsLeft;  //!< of the stored access token
    double answerAfter;  //!< seconds; below 0: a failure
    double newerInStore; //!< another refresh stored a token that lives this many seconds longer; 0: none did
    int requests;
    QByteArray token; //!< that the connection is made with
    friend void PrintTo(const RefreshCase& value, std::ostream* out) { *out << value.name; }
};
class TokenRefreshTest : public OneClientTest, public testing::WithParamInterface<RefreshCase> {};

INSTANTIATE_TEST_SUITE_P(Socket, TokenRefreshTest,
                         testing::Values(RefreshCase{"StillGood", 180, 0, 0, 0, "1"},
                                         RefreshCase{"NearItsEnd", 60, 0.5, 0, 1, "2"},
                                         RefreshCase{"LateAnswerServesTheNextAttempt", -5, 12, 0, 1, "2"},
                                         RefreshCase{"AnotherWasFaster", 60, 0.5, 7200, 1, "3"},
                                         RefreshCase{"Fails", 60, -1, 0, 1, "1"}),
                         [](const auto& info) { return info.param.name; });

TEST_P(TokenRefreshTest, ComesBeforeTheAttempt) {
    const RefreshCase& wanted = GetParam();
    const auto tokenThatLives = [](const char* text, double seconds) {
        Token token;
        token.AccessToken = text;
        token.RefreshToken = "refresh";
        token.AccessTokenExpiration = host::deviceNow().addSeconds(seconds);
        return token;
    };
    const auto data = std::make_shared<UserData>();
    data->token = tokenThatLives("1", wanted.secondsLeft);
    data->user = std::make_shared<User>();
    int requests = 0;
    std::optional<host::Completion<TokenAccess::Answer>> answer;
    double askedAt = 0;
    start({}, {.userData = [&] { return data; },
               .requestRefresh = [&](QString, host::CancellationToken) -> QCoro::Task<TokenAccess::Answer> {
                   ++requests;
                   askedAt = loop.clock().time();
                   if (wanted.answerAfter < 0) throw std::runtime_error("no server");
                   answer.emplace();
                   co_return co_await *answer;
               },
               .applyTokenPair = [&](const Token& token) { data->token = token; }});
    ASSERT_TRUE(runUntil([this] { return isOnline(); }));
    loseConnection();
    network.refuses = false;
    ASSERT_TRUE(runUntil([&] {
        if (answer && loop.clock().time() - askedAt >= wanted.answerAfter) {
            if (wanted.newerInStore > 0) data->token = tokenThatLives("3", 3600 + wanted.newerInStore);
            std::exchange(answer, std::nullopt)->complete({.token = tokenThatLives("2", 3600)});
        }
        return service->State().IsAuthenticated() && !answer;
    }));
    // A token that came too late for one attempt is there for the next
    if (!hub.isOnline(wanted.token.toInt())) {
        network.cut(1, true);
        run(1);
    }
    EXPECT_TRUE(hub.isOnline(wanted.token.toInt()));
    EXPECT_EQ(requests, wanted.requests);
}

} // namespace

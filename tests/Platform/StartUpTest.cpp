#include "Platform/Shared/Client.h"

#include "Core/Records/Api/Account.h"
#include "Core/Records/Api/Auth.h"
#include "Core/Records/Api/Market.h"
#include "Core/Records/GameIds.h"
#include "Core/Records/Lottery.h"
#include "platform/Rooms/RoomRules.h"
#include "platform/World.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QElapsedTimer>
#include <QProcess>
#include <QTcpServer>
#include <QTemporaryDir>
#include <QThread>

#include <csignal>
#include <thread>

using platform::Platform;

// What the app needs between its first start and the main menu
TEST_F(PlatformTest, AFreshDeviceGetsAnAccountAndCompleteCatalogues) {
    Platform platform(settings);
    Client client(platform);
    EXPECT_EQ(client.get("/api/v2/tools/ping").status, 204);
    const int user = client.logIn("device-1");
    EXPECT_EQ(client.logIn("device-1"), user);
    EXPECT_EQ(client.get("/api/v2/users/me").as<User>().Id, user);

    const auto bots = client.get("/api/v2/bots").as<QList<Bot>>();
    ASSERT_FALSE(bots.isEmpty());
    for (const Bot& bot : bots)
        ASSERT_TRUE(bot.user && !bot.user->Name.isEmpty());

    // All but three can be played online, all but one with bots, each with what a room of it needs
    const auto games = client.get("/api/v2/game/config").as<GameConfigResponse>();
    const auto chests = client.get("/api/v2/chest/config").as<ChestConfig>();
    ASSERT_EQ(games.Games.size(), 16);
    for (const auto& game : games.Games) {
        const bool isOnline = game->Id % 2 == 1;
        EXPECT_EQ(game->GameMode, isOnline ? 32 : 2);
        const auto defaults = std::find_if(games.RoomConfigDefaults.begin(), games.RoomConfigDefaults.end(),
                                           [&](const auto& row) { return row.GameId == game->Id; });
        ASSERT_NE(defaults, games.RoomConfigDefaults.end()) << game->Id;
        EXPECT_EQ(*defaults->MaxPlayerNumber & *game->PlayerNumber, *defaults->MaxPlayerNumber) << game->Id;
        const bool hasChest = std::any_of(chests.ChestGames.begin(), chests.ChestGames.end(),
                                          [&](const auto& row) { return row.GameId == game->Id; });
        EXPECT_EQ(hasChest, isOnline) << game->Id;
        for (const QString& picture : {game->Icon, game->Banner})
            EXPECT_TRUE(client.get('/' + picture).body.startsWith("\x89PNG")) << picture.toStdString();
    }

    const auto wallet = client.get("/api/v2/market/me/wallet").as<QList<UserMainUnit>>();
    for (const int unit : {1, 2, 3, 4, 6, 7, 9})
        EXPECT_TRUE(std::any_of(wallet.begin(), wallet.end(), [&](const auto& row) {
            return row.IdMainUnit == unit && row.IdUser == user && row.Amount >= 0;
        })) << unit;
    EXPECT_FALSE(client.get("/api/v2/market/config").as<MarketV2ConfigResponse>().mainItems.isEmpty());
    EXPECT_GE(client.get("/api/v2/spinner/config").as<SpinnerConfig>().Details.size(), 8);
    EXPECT_FALSE(client.get("/api/v2/video-ad/config").as<VideoAdConfigResponse>().Details.isEmpty());
    EXPECT_FALSE(client.get("/api/v2/bug-reports/config").as<ReportConfig>().BugCategories.isEmpty());
    const auto lotteries = client.get("/api/v2/lottery/detailed").as<QList<LotteryModel>>();
    EXPECT_TRUE(std::any_of(lotteries.begin(), lotteries.end(), [](const LotteryModel& lottery) {
        return lottery.startDateTime < DateTime::utcNow() && DateTime::utcNow() < *lottery.endDateTime;
    }));
}

TEST_F(PlatformTest, AnEndedAccessTokenIsRefusedUntilItIsRefreshed) {
    settings.accessTokenLife = std::chrono::minutes(10);
    Platform platform(settings);
    Client client(platform);
    const int user = client.logIn("device");
    platform.run([](auto& world) { world.server.clock.advance(TimeSpan::fromSeconds(601)); });
    EXPECT_EQ(client.get("/api/v2/users/me").status, 401);

    const QByteArray ended = std::exchange(client.token, client.refreshToken);
    const auto login = client.post("/api/v2/auth/refresh").as<LoginResponseV2>();
    EXPECT_EQ(login.userId, user);
    client.token = login.accessToken.toUtf8();
    EXPECT_EQ(client.get("/api/v2/users/me").as<User>().Id, user);
    // An access token refreshes nothing
    client.token = ended;
    EXPECT_EQ(client.post("/api/v2/auth/refresh").status, 401);
}

TEST_F(PlatformTest, TheStateOutlivesTheServer) {
    const QTemporaryDir folder;
    settings.dataFolder = folder.path();
    const auto stored = [&] {
        QFile file(folder.filePath("platform.json"));
        return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
    };
    QByteArray token;
    {
        auto platform = std::make_unique<Platform>(settings);
        Client client(*platform);
        const int user = client.logIn("device");
        token = client.token;
        EXPECT_EQ(client.put("/api/v2/users/me", R"({"name":"آرش"})").status, 200);
        qint64 room = 0;
        platform->run([&](auto& world) {
            room = world.hall.rooms.open(platform::roomrules::usual(GameIds::Uno), user)->Id;
        });
        EXPECT_EQ(client
                      .post(QStringLiteral("/api/v2/rooms/%1/messages").arg(room),
                            R"({"typeId":1,"body":"Good luck"})")
                      .status,
                  200);
        // The next program may wait for the port, and reads the state as soon as it is free
        const quint16 port = platform->port();
        std::thread end([&] { platform.reset(); });
        while (!QTcpServer().listen(QHostAddress::LocalHost, port))
            std::this_thread::yield();
        EXPECT_TRUE(stored().contains("Good luck"));
        end.join();
    }
    EXPECT_FALSE(stored().contains(token));
    {
        Platform platform(settings);
        Client client(platform);
        client.token = token;
        EXPECT_EQ(client.get("/api/v2/users/me").as<User>().Name, "آرش");
    }
    EXPECT_FALSE(stored().contains("Good luck")) << "the room has ended with its server";
}

TEST_F(PlatformTest, ANewGuestTakesNobodysUsername) {
    Platform platform(settings);
    Client first(platform), next(platform);
    const QString taken = QStringLiteral("User%1").arg(first.logIn("first") + 1);
    EXPECT_EQ(first.put("/api/v2/users/me", R"({"username":")" + taken.toUtf8() + "\"}").status, 200);
    next.logIn("next");
    EXPECT_NE(next.get("/api/v2/users/me").as<User>().Username.compare(taken, Qt::CaseInsensitive), 0);
}

// As when the app is started three times, and one window closed after the other
TEST_F(PlatformTest, TheNextProgramGoesOnWhereTheFirstEnded) {
    const QTemporaryDir folder;
    QTcpServer probe;
    ASSERT_TRUE(probe.listen(QHostAddress::LocalHost));
    const quint16 port = probe.serverPort();
    probe.close();
    const QString program = QCoreApplication::applicationDirPath() + "/../velk-platform";
    const QStringList options{"--port", QString::number(port), "--data", folder.path()};
    // The folder comes from another computer, where an earlier version was killed
    QFile left(folder.filePath("turn.lock"));
    ASSERT_TRUE(left.open(QIODevice::WriteOnly));
    left.write("123\nvelk-platform\nelsewhere\n0123456789abcdef0123456789abcdef\n"
               "01234567-89ab-cdef-0123-456789abcdef\n");
    left.close();
    QProcess first, refused, waiting[2];
    first.start(program, options);
    ASSERT_TRUE(first.waitForReadyRead(30'000));
    Client client(port);
    const int user = client.logIn("device");
    EXPECT_EQ(client.put("/api/v2/users/me", R"({"name":"آرش"})").status, 200);
    for (QProcess& next : waiting) {
        next.start(program, options + QStringList{"--wait"});
        next.setReadChannel(QProcess::StandardError);
        ASSERT_TRUE(next.waitForReadyRead(30'000));
        next.setReadChannel(QProcess::StandardOutput);
    }

    // Without patience it ends, and leaves alone what the first one keeps
    const QString state = folder.filePath("platform.json");
    while (!QFile::exists(state))
        QThread::msleep(10);
    kill(pid_t(first.processId()), SIGSTOP); // it writes nothing meanwhile
    const QDateTime written = QFileInfo(state).lastModified();
    refused.start(program, options);
    ASSERT_TRUE(refused.waitForFinished(30'000));
    EXPECT_EQ(refused.exitCode(), 2);
    EXPECT_EQ(QFileInfo(state).lastModified(), written);
    kill(pid_t(first.processId()), SIGCONT);

    first.terminate();
    ASSERT_TRUE(first.waitForFinished(30'000));
    int taker = 0; // either of them
    const QDeadlineTimer limit(30'000);
    while (!waiting[taker].waitForReadyRead(20) && !limit.hasExpired())
        taker = 1 - taker;
    QProcess &next = waiting[taker], &last = waiting[1 - taker];
    ASSERT_TRUE(next.bytesAvailable());
    EXPECT_EQ(client.logIn("device"), user);
    EXPECT_EQ(client.get("/api/v2/users/me").as<User>().Name, "آرش");

    // Its terminal is closed right after a change
    EXPECT_EQ(client.put("/api/v2/users/me", R"({"name":"رویا"})").status, 200);
    kill(pid_t(next.processId()), SIGHUP);
    ASSERT_TRUE(next.waitForFinished(30'000));
    ASSERT_TRUE(last.waitForReadyRead(30'000));
    client.logIn("device");
    EXPECT_EQ(client.get("/api/v2/users/me").as<User>().Name, "رویا");
    last.terminate();
    last.waitForFinished(10'000);
}

TEST_F(PlatformTest, FaultsHitTheirRouteAsOftenAsAsked) {
    settings.hasAdmin = true;
    Platform platform(settings);
    const Client client(platform);
    const QString ping = "/api/v2/tools/ping";

    platform.faults().add({.route = "/api/v2/tools", .times = 1, .status = 429, .retryAfter = "30"});
    EXPECT_EQ(client.get("/api/v2/release").status, 200);
    const HttpAnswer busy = client.get(ping);
    EXPECT_EQ(busy.status, 429);
    EXPECT_TRUE(busy.head.contains("Retry-After: 30"));

    platform.faults().add({.times = 1, .drop = true});
    EXPECT_EQ(client.get(ping).status, 0);

    platform.faults().add({.times = 1, .delayMs = 150, .body = "{oops"});
    QElapsedTimer timer;
    timer.start();
    const HttpAnswer malformed = client.get(ping);
    EXPECT_EQ(malformed.status, 200);
    EXPECT_EQ(malformed.body, "{oops");
    EXPECT_GE(timer.elapsed(), 150);

    EXPECT_EQ(client.post("/admin/faults", R"({"status":500})").status, 204);
    EXPECT_EQ(client.get(ping).status, 500);
    EXPECT_EQ(client.remove("/admin/faults").status, 204);
    EXPECT_EQ(client.get(ping).status, 204);
}

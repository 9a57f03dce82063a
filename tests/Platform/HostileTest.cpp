#include "Platform/Shared/Client.h"

#include "Core/Records/Api/Auth.h"
#include "Core/Records/Api/Conversations.h"
#include "Core/Records/Model/Social.h"
#include "Core/Records/ObjectForSend.h"
#include "platform/World.h"

#include <QCoreApplication>
#include <QElapsedTimer>
#include <QProcess>
#include <QSemaphore>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QThread>

#include <csignal>
#include <fcntl.h>
#include <future>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

using platform::Platform;
using namespace Qt::StringLiterals;

TEST(Randomness, IsTheSystemsUnlessATestChoosesIt) {
    const QByteArray seed = qgetenv("VELK_PLATFORM_SEED");
    qunsetenv("VELK_PLATFORM_SEED");
    EXPECT_TRUE(platform::newRandom() == *QRandomGenerator::system());
    qputenv("VELK_PLATFORM_SEED", seed);
    EXPECT_FALSE(platform::newRandom() == *QRandomGenerator::system());
}

//! Everything that clients must not get away with over the web, whoever they are.
TEST_F(PlatformTest, WhatIsNotAllowedIsRefused) {
    Platform platform(settings);
    Client sara(platform), reza(platform), stranger(platform);
    const int saraId = sara.logIn("sara"), rezaId = reza.logIn("reza");
    stranger.token = "guessed";
    const auto body = [](const char* key, int value) {
        return "{\"" + QByteArray(key) + "\":" + QByteArray::number(value) + '}';
    };
    const auto chat = sara.post("/api/v2/conversations/instant", body("targetUserId", rezaId))
                          .as<Velk::Model::Social::ConversationDto>();
    const QString messages = u"/api/v2/conversations/%1/messages"_s.arg(chat.Id);
    const auto said =
        sara.post(messages, R"({"typeId":1,"body":"سلام"})").as<Velk::Model::Social::MessageDto>();
    const QString old = messages + u"/%1"_s.arg(said.Id);
    EXPECT_EQ(sara.put(old, R"({"newBody":"درود"})").status, 200);
    EXPECT_EQ(reza.post("/api/v2/friends/blocks", body("targetUserId", saraId)).status, 204);

    qint64 room = 0;
    platform.run([&](platform::World& world) {
        room = world.hall.rooms.open(::Room{.GameId = 7, .IsChat = false, .MaxPlayerNumber = 4}, saraId)->Id;
    });
    const QString roomChat = u"/api/v2/rooms/%1/messages"_s.arg(room);
    EXPECT_EQ(sara.post(roomChat, R"({"typeId":11,"stickerId":101})").status, 200); // stickers are no chat

    const QByteArray text = R"({"typeId":1,"body":"؟"})", large(6 << 20, 'x'), long_(20'000, 'x');
    struct {
        const char* why;
        const Client& who;
        QByteArray method;
        QString path;
        QByteArray body;
        int status;
    } const cases[] = {
        {"writes to who blocked them", sara, "POST", messages, text, 403},
        {"edits what they wrote before", sara, "PUT", old, R"({"newBody":"بازم منم"})", 403},
        {"chats where chat is off", sara, "POST", roomChat, text, 400},
        {"chats in another's room", reza, "POST", roomChat, text, 403},
        {"has no login", stranger, "GET", "/api/v2/users/me", {}, 401},
        {"sends much without login", stranger, "POST", "/api/v2/auth/authenticate", large, 413},
        {"sends a long head", stranger, "GET", "/api/v2/release?" + long_, {}, 431},
    };
    for (const auto& refused : cases)
        EXPECT_EQ(refused.who.send(refused.method, refused.path, refused.body).status, refused.status)
            << refused.why;
}

TEST_F(PlatformTest, GuessingPasswordsTakesLongerAndLonger) {
    Platform platform(settings);
    Client owner(platform), guesser(platform);
    owner.logIn("owner");
    const QString name = owner.get("/api/v2/users/me").as<User>().Username;
    EXPECT_EQ(owner.post("/api/v2/auth/password/change", R"({"pass":"right"})").status, 204);
    const auto guess = [&](const char* password) {
        return guesser.post(
            "/api/v2/auth/login/user",
            u"{\"deviceGuid\":\"g\",\"user\":\"%1\",\"pass\":\"%2\"}"_s.arg(name, QLatin1String(password))
                .toUtf8());
    };
    const auto wait = [&](double seconds) {
        platform.run([&](auto& world) { world.server.clock.advance(TimeSpan::fromSeconds(seconds)); });
    };
    platform.run([&](auto& world) { world.server.clock.stop(); });
    for (int i = 0; i < 5; ++i)
        EXPECT_EQ(guess("wrong").code(), AuthV2ErrorCodes::PasswordIncorrect);
    const HttpAnswer slowed = guess("right");
    EXPECT_EQ(slowed.status, 429);
    EXPECT_TRUE(slowed.head.contains("Retry-After: "));
    wait(1);
    EXPECT_EQ(guess("wrong").status, 400);
    wait(1);
    EXPECT_EQ(guess("right").status, 429); // two seconds by now
    wait(1);
    EXPECT_EQ(guess("right").status, 200);
    EXPECT_EQ(guess("wrong").status, 400); // forgiven

    // Nor may one address try the passwords of many
    int refused = 0;
    for (int i = 0; i < 20 && !refused; ++i) {
        Client other(platform);
        other.logIn("other" + QByteArray::number(i));
        other.post("/api/v2/auth/password/change", R"({"pass":"right"})");
        const QString victim = other.get("/api/v2/users/me").as<User>().Username;
        refused =
            guesser
                .post("/api/v2/auth/login/user",
                      u"{\"deviceGuid\":\"g\",\"user\":\"%1\",\"pass\":\"wrong\"}"_s.arg(victim).toUtf8())
                .status == 429;
    }
    EXPECT_TRUE(refused);
}

static qint64 residentMegabytes() {
    QFile file("/proc/self/statm");
    if (!file.open(QIODevice::ReadOnly)) return 0;
    return file.readAll().split(' ')[1].toLongLong() * sysconf(_SC_PAGESIZE) >> 20;
}

static std::unique_ptr<QTcpSocket> connectTo(const Platform& platform) {
    auto socket = std::make_unique<QTcpSocket>();
    socket->connectToHost("127.0.0.1", platform.port());
    EXPECT_TRUE(socket->waitForConnected(5000));
    return socket;
}

TEST_F(PlatformTest, ClientsThatHangHoldLittleMemoryAndNobodyUp) {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = std::min<rlim_t>(files.rlim_max, 4096);
    setrlimit(RLIMIT_NOFILE, &files); // both ends are here

    settings.requestTime = std::chrono::seconds(2);
    Platform platform(settings);
    Client client(platform);
    client.logIn("device");
    const qint64 before = residentMegabytes();

    std::vector<std::unique_ptr<QTcpSocket>> sockets;
    const QByteArray part(60'000, 'x');
    for (int i = 0; i < 1000; ++i) {
        sockets.push_back(connectTo(platform));
        sockets.back()->write("POST /api/v2/auth/authenticate HTTP/1.1\r\n");
        if (i % 2) sockets.back()->write("Content-Length: 4000000\r\n\r\n" + part);
        sockets.back()->flush();
        if (i % 100 == 0) {
            EXPECT_EQ(client.get("/api/v2/tools/ping").status, 204) << i;
        }
    }
    EXPECT_EQ(client.get("/api/v2/tools/ping").status, 204);
    EXPECT_LT(residentMegabytes() - before, 200);

    // One who asks and asks, and never reads
    const auto deaf = connectTo(platform);
    deaf->setReadBufferSize(1);
    const QByteArray question = "GET /api/v2/game/config HTTP/1.1\r\nHost: localhost\r\n\r\n";
    QElapsedTimer timer;
    timer.start();
    while (deaf->state() == QAbstractSocket::ConnectedState && !timer.hasExpired(20'000)) {
        if (deaf->bytesToWrite() < 100'000) deaf->write(question.repeated(1000));
        deaf->waitForBytesWritten(50);
    }
    EXPECT_NE(deaf->state(), QAbstractSocket::ConnectedState);
    EXPECT_LT(residentMegabytes() - before, 200);
    // By now the others have run out of time, too
    for (const auto& socket : sockets) {
        if (socket->state() != QAbstractSocket::UnconnectedState) socket->waitForDisconnected(5000);
        ASSERT_EQ(socket->state(), QAbstractSocket::UnconnectedState);
    }
}

TEST_F(PlatformTest, AnAnswerThatTakesLongHoldsNobodyUp) {
    struct Painter {
        QSemaphore begun, isWanted;
        platform::Reply serve(const platform::Call&) {
            return {.makeBody = [this] {
                begun.release();
                isWanted.tryAcquire(1, 10'000);
                return QByteArray("a picture");
            }};
        }
    } painter;
    Platform platform(settings);
    platform.run([&](platform::World& world) {
        world.server.routes.get("/slow", &painter, &Painter::serve, platform::Access::Anyone);
    });
    const Client client(platform);
    auto picture = std::async(std::launch::async, [&] { return client.get("/slow").body; });
    ASSERT_TRUE(painter.begun.tryAcquire(1, 10'000));
    EXPECT_LT(client.get("/api/v2/tools/ping").status, 300);
    EXPECT_EQ(picture.wait_for(std::chrono::seconds(0)), std::future_status::timeout);
    painter.isWanted.release();
    EXPECT_EQ(picture.get(), "a picture");
}

// What somebody edited by hand is mended or begins anew
TEST_F(PlatformTest, AnEditedStateStopsNobody) {
    const char* const states[] = {
        R"({"accounts":{"accounts":[]}})",
        R"({"accounts":{},"wallet":{"purses":[{"id":100001,"amounts":[]},{"id":5,"amounts":[1]}]}})",
        R"({"wallet":{"purses":[{"id":100001,"amounts":[0,-5,-5,-5,-5,-5,-5,-5,-5,-5]}]}})",
        R"({"calendar":{"claims":[{"userId":100001,"count":-3}]}})",
        R"({"conversations":{"conversations":[{"id":9,"typeId":1},{"id":3}],"messages":[{"id":4},{"id":2}]}})",
        R"({"accounts":[],"wallet":7,"rooms":null,"nobody":{}})",
    };
    for (const char* state : states) {
        SCOPED_TRACE(state);
        const QTemporaryDir folder;
        QFile file(folder.filePath("platform.json"));
        ASSERT_TRUE(file.open(QIODevice::WriteOnly) && file.write(state) > 0);
        file.close();
        settings.dataFolder = folder.path();
        settings.hasResidents = true;
        Platform platform(settings);
        platform.run([](auto& world) { world.hall.advance(); });
        Client client(platform);
        EXPECT_EQ(client.logIn("device"), platform::Accounts::FirstPerson);
        for (const char* path : {"/api/v2/market/me/wallet", "/api/v2/daily-calendar",
                                 "/api/v2/conversations", "/api/v2/game/leaderboard", "/api/v2/bots"})
            EXPECT_EQ(client.get(path).status, 200) << path;
        EXPECT_EQ(client.post("/api/v2/daily-calendar/claim").status, 200);
        EXPECT_EQ(client.post("/api/v2/conversations/instant", R"({"targetUserId":1001})").status, 200);
    }
}

// Also while its one thread hangs: here on a terminal that takes no more lines
TEST_F(PlatformTest, TheProgramEndsWhenToldTo) {
    const QTemporaryDir folder;
    const QByteArray pipe = QFile::encodeName(folder.filePath("output"));
    ASSERT_EQ(mkfifo(pipe.constData(), 0600), 0);
    const int output = open(pipe.constData(), O_RDWR | O_NONBLOCK);
    for (const bool hangs : {false, true}) {
        QProcess program;
        program.setStandardOutputFile(folder.filePath("output"));
        program.start(QCoreApplication::applicationDirPath() + "/../velk-platform", {"--port", "0"});
        ASSERT_TRUE(program.waitForStarted());
        QByteArray line;
        char letter = 0;
        for (int i = 0; i < 10'000 && letter != '\n'; ++i)
            read(output, &letter, 1) == 1 ? void(line += letter) : QThread::msleep(1);
        const quint16 port = line.trimmed().split(':').last().toUShort();
        ASSERT_GT(port, 0) << line.toStdString();
        QThread::msleep(100); // until it minds signals
        if (hangs) {
            Client client(port);
            client.logIn("device");
            while (write(output, "x", 1) == 1) {
            }
            QTcpSocket socket;
            socket.connectToHost("127.0.0.1", port);
            socket.write("POST /api/v2/auth/otp/send/email HTTP/1.1\r\nAuthorization: Bearer " +
                         client.token + "\r\nContent-Length: 25\r\n\r\n{\"email\":\"a@example.com\"}");
            EXPECT_FALSE(socket.waitForReadyRead(500));
        }
        kill(pid_t(program.processId()), SIGTERM);
        EXPECT_TRUE(program.waitForFinished(10'000));
        EXPECT_EQ(program.exitStatus(), hangs ? QProcess::CrashExit : QProcess::NormalExit);
    }
    close(output);
}

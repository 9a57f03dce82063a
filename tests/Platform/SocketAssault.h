#pragma once

#include "Core/Records/Message.h"
#include "GameLogic/Backgammon/BackGamonAction.h"
#include "Platform/RoomAssault.h"

#include <QTcpSocket>
#include <QTimer>

#include <atomic>

namespace attacks {

//! What is sent over web sockets, or held back there.
class SocketAssault : public RoomAssault {
public:
    using RoomAssault::RoomAssault;

    //! Opens a web socket as a new user.
    std::unique_ptr<QTcpSocket> connect(int number) {
        Client guest(platform);
        guest.logIn("guest" + QByteArray::number(number));
        ObjectForSend login(ObjectForSend::TodoEnum::Authenticate);
        login.objectData.append(QString::fromLatin1(guest.token));
        return openSocket(platform.port(), "/Echo?objectForSend=" + QUrl::toPercentEncoding(login.ToJson()));
    }
    static std::unique_ptr<QTcpSocket> openSocket(int port, const QByteArray& path) {
        auto socket = std::make_unique<QTcpSocket>();
        socket->connectToHost(u"127.0.0.1"_s, quint16(port));
        socket->write("GET " + path +
                      " HTTP/1.1\r\nHost: localhost\r\nUpgrade: websocket\r\nConnection: Upgrade\r\n"
                      "Sec-WebSocket-Version: 13\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n");
        EXPECT_TRUE(socket->waitForReadyRead(5000));
        return socket;
    }
    int voicePort() {
        int port = 0;
        platform.run([&](auto& world) { port = world.voice.relay().address().port(); });
        return port;
    }

    //! Sends a frame again and again, and reads nothing. Whether that has ended the connection.
    static bool isEndedBy(QTcpSocket& socket, const QByteArray& frame, qint64 mostBytes) {
        socket.setReadBufferSize(1);
        const auto send = [&](const QByteArray& frames) {
            socket.write(frames);
            while (socket.bytesToWrite() && socket.waitForBytesWritten(5000)) {
            }
            return socket.state() == QAbstractSocket::ConnectedState;
        };
        const QByteArray many = frame.repeated(100'000 / frame.size());
        for (qint64 sent = 0; sent < mostBytes; sent += many.size())
            if (!send(many)) return true;
        // Who doesn't read learns of the end only by sending more
        for (int i = 0; i < 300; ++i, std::this_thread::sleep_for(std::chrono::milliseconds(10)))
            if (!send(frame)) return true;
        return false;
    }

    //! The sockets answer them by themselves, whatever waits to be read.
    void pingWithoutEnd() {
        const QByteArray ping = QByteArray("\x89\xfd\0\0\0\0", 6) + QByteArray(125, 'x');
        EXPECT_TRUE(isEndedBy(*connect(1), ping, 30 << 20)) << "at /Echo";
        EXPECT_TRUE(isEndedBy(*openSocket(voicePort(), "/"), ping, 30 << 20)) << "at the voice port";
    }

    //! What part of its time the platform's thread has spent at one go, while the others waited.
    double longestGo(const std::function<void()>& attack) {
        double last = 0, longest = 0, all = 0;
        QTimer* watch = nullptr;
        platform.run([&](auto&) {
            last = threadMilliseconds();
            watch = new QTimer;
            QObject::connect(watch, &QTimer::timeout, watch, [&] {
                const double spent = threadMilliseconds() - last;
                last += spent;
                all += spent;
                longest = std::max(longest, spent);
            });
            watch->start(1);
        });
        attack();
        platform.run([&](auto&) { delete watch; });
        return longest / all;
    }

    //! Nobody hears of them, so nobody counts them.
    void pongWithoutEnd() {
        const QByteArray pongs = QByteArray("\x8a\x80\0\0\0\0", 6).repeated(20'000),
                         ping("\x89\x80\0\0\0\0", 6);
        const std::pair<const char*, std::unique_ptr<QTcpSocket>> ways[] = {
            {"/Echo", connect(1)}, {"the voice port", openSocket(voicePort(), "/")}};
        for (const auto& [name, socket] : ways) {
            const double part = longestGo([&, &socket = *socket] {
                for (int i = 0; i < 30; ++i)
                    socket.write(pongs);
                socket.readAll();
                socket.write(ping);
                while (socket.bytesToWrite() && socket.waitForBytesWritten(30'000)) {
                }
                EXPECT_TRUE(socket.bytesAvailable() || socket.waitForReadyRead(30'000)) << "answered last";
            });
            EXPECT_LT(part, 0.25) << name;
        }
    }

    void chatterWithoutTicket() {
        const QByteArray text("\x81\x81\0\0\0\0x", 7);
        // Long before he would have to go for having no ticket
        EXPECT_TRUE(isEndedBy(*openSocket(voicePort(), "/"), text, 2 << 20));
    }

    void askWithoutEnd() {
        const auto taken = std::make_shared<std::atomic<int>>(0);
        platform.run([&](auto& world) { world.socket.on(TodoEnum::Ping, [=](const auto&) { ++*taken; }); });
        const auto send = [&](Guest& who, const QString& text, int times) {
            for (int i = 0; i < times; ++i)
                who.send(text);
        };
        // What an app has kept during a cut, and repeated until it noticed
        Guest leila(platform, "leila");
        ObjectForSend kept(TodoEnum::Ping);
        for (int i = 0; i < 800; ++i) {
            kept.requestIndex = 1 + i % 200;
            leila.send(kept.ToJson());
        }
        EXPECT_TRUE(waitFor([&] { return *taken == 200; }));
        EXPECT_EQ(leila.ask(TodoEnum::EnterViewerPresent, ::Present{.RoomId = 1}).left(1), u"4");
        EXPECT_TRUE(leila.isConnected());
        const std::pair<const char*, QString> ways[] = {
            {"requests", leila.request(TodoEnum::Ping)},
            {"acknowledgements", acknowledgementOf(ObjectForSend(TodoEnum::UpdateRoom))},
        };
        for (const auto& [name, text] : ways) {
            Guest pest(platform, name);
            send(pest, text, 20'000);
            EXPECT_TRUE(waitFor([&] { return !pest.isConnected(); })) << name;
        }
        EXPECT_LE(*taken, 200 + limits::SocketRequests.count);
    }

    void openWebSockets() {
        Guest player(platform, "player");
        playAgainstBot(player); // and then thinks for long
        std::vector<std::unique_ptr<QTcpSocket>> sockets;
        for (int i = 0; i < limits::WebSockets + 50; ++i)
            sockets.push_back(connect(i));
        // Those who come get in, and who has said nothing for the longest time makes room
        EXPECT_TRUE(sockets.back()->readAll().contains(" 101 "));
        const auto count = [&sockets] {
            return std::count_if(sockets.begin(), sockets.end(), [](const auto& socket) {
                socket->waitForReadyRead(1);
                return socket->state() == QAbstractSocket::ConnectedState;
            });
        };
        auto open = count();
        // The others are on their way out
        for (int i = 0; i < 10 && open > limits::WebSockets; ++i)
            open = count();
        EXPECT_LE(open, limits::WebSockets);
        EXPECT_GT(open, limits::WebSockets - 50);
        EXPECT_EQ(player.ask(TodoEnum::GetRoomPeresentUser), u"200") << "he is still in his match";
        EXPECT_TRUE(player.isConnected());
    }

    void acknowledgeNothing() {
#ifdef __SANITIZE_ADDRESS__
        constexpr int rooms = 60;  // each takes its time
        constexpr long most = 600; // freed memory stays for a while
#else
        constexpr int rooms = 300;
        constexpr long most = 100;
#endif
        Guest deaf(platform, "deaf");
        playAgainstBot(deaf);
        ASSERT_TRUE(waitFor([&] {
            pass(1); // until nobody waits for his table any more
            return deaf.count(TodoEnum::Backgammon_StartGameFromServer) > 0;
        }));
        deaf.received.clear();
        platform.run([](auto& world) {
            for (int i = 0; i < rooms; ++i)
                world.hall.rooms.open({.GameId = 7, .MaxPlayerNumber = 4}, world.accounts.add().id);
        });
        deaf.isDeaf = true;
        const long before = peakMegabytes();
        for (int i = 0; i < 400 && deaf.isConnected(); ++i) {
            deaf.send(TodoEnum::GetRoomPeresentUser); // each answer lists all of them
            QCoreApplication::processEvents();
        }
        EXPECT_TRUE(waitFor([&] { return !deaf.isConnected(); }));
        EXPECT_LT(peakMegabytes() - before, most);
        EXPECT_EQ(deaf.closeReason(), QString()) << "he may come back by himself";

        // An app that could not keep up asks for nothing after such a short time
        deaf.isDeaf = false;
        deaf.connect();
        EXPECT_TRUE(waitFor([&] {
            return deaf.count(TodoEnum::UpdateRoom) &&
                   std::ranges::any_of(deaf.received, [](const ObjectForSend& message) {
                       return message.code() == TodoEnum::Backgammon_DoneConfirmFromServer &&
                              Serializer::Deserialize<gamelogic::BackGamonAction>(message.objectData[0])
                                  .DouveCoefficient; // tells everything
                   });
        }));

        // What has gathered for somebody who was away comes whole, though it is more than may go at once
        deaf.disconnect();
        platform.run([&](auto& world) {
            for (int i = 0; i < 200; ++i)
                world.socket.send(deaf.id, platform::SocketHub::message(
                                               TodoEnum::AddMessage, ::Message{.Body = QString(9000, u'x')}));
        });
        deaf.connect();
        EXPECT_TRUE(waitFor([&] { return deaf.count(TodoEnum::AddMessage) >= 200; }));
    }
};

} // namespace attacks

#include "Core/Records/TurnObject.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Services/SocketService.h"
#include "platform/Platform.h"
#include "platform/World.h"

#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QGuiApplication>
#include <QQmlEngine>
#include <QThread>
#include <QtQml/QQmlExtensionPlugin>

Q_IMPORT_QML_PLUGIN(Velk_HostPlugin)

using namespace Network;

namespace {

//! A host with an empty scene, on which services run.
struct Host {
    Host() {
        VelkLog::SetEnableLogs(false);
        engine.addImportPath("qrc:/qt/qml");
        scenes.add("Base", QUrl("qrc:/qt/qml/Velk/Host/Host/Scene/EmptyScene.qml"));
        scenes.load("Base");
        runner = scenes.rootAt(0)->add<host::SceneComponent>();
    }
    int count = 1;
    char name[6] = "bench";
    char* arguments[2] = {name, nullptr};
    QGuiApplication application{count, arguments};
    host::FrameLoop loop{host::FrameLoop::Mode::ByHand};
    QQmlEngine engine;
    QQuickItem stage;
    host::Scenes scenes{engine, &stage};
    host::SceneComponent* runner = nullptr;
};

//! A connection that is always good and whose messages the benchmark makes itself.
class Wire : public WebSocketTransport {
public:
    struct Socket : WebSocket {
        State state() const override { return State::Open; }
        void open() override {}
        void close() override {}
        void ping(std::chrono::milliseconds, std::function<void(bool)>) override {}
        QString send(const QString&, FrameType) override { return {}; }
    };
    explicit Wire(WebSocketEvents& events) : m_events(events) {}
    std::shared_ptr<WebSocket> create(const QString&, WebSocketEvents events) override {
        m_events = std::move(events);
        return std::make_shared<Socket>();
    }
    void post(std::function<void()> work) override { work(); }

private:
    WebSocketEvents& m_events;
};

struct Receiver {
    int count = 0;
    void take(const ObjectForSend& message) {
        count += Serializer::Deserialize<TurnObject>(message.objectData[1]).chairNumber;
    }
};

//! A move of a board game, from the frame's text to the end of the game's handler: read, acknowledged,
//! dispatched.
void SocketTextToHandler(benchmark::State& state) {
    Host host;
    WebSocketEvents server;
    Receiver receiver;
    SocketService service({.Url = "ws://bench/Echo"}, host.runner,
                          {.transport = std::make_unique<Wire>(server)});
    service.ObserverRegistry().RegisterGlobalHandler({&receiver, &Receiver::take});
    service.Connect("token", "refresh", 1);
    server.opened();
    server.received(ObjectForSend(ObjectForSend::TodoEnum::Authenticate).ToJson(), true);
    service.Update();

    ObjectForSend move(ObjectForSend::TodoEnum::Backgammon_ActionMoveConfirmFromServer);
    move.state = {int(ObjectForSend::StateEnum::Backgammon_InGame)};
    move.addPayload(
        QStringLiteral(
            R"({"chairNumber":1,"dice":[6,5],"moves":[{"from":23,"to":17,"hit":false},)"
            R"({"from":12,"to":7,"hit":true}],"board":[2,0,0,0,0,-5,0,-3,0,0,0,5,-5,0,0,0,3,0,5,0,0,0,0,-2]})"),
        QStringLiteral("BackgammonAction"));
    move.addData(TurnObject{.chairNumber = 1, .LengthTurnMiliSeconds = 30000});
    for (auto _ : state) {
        state.PauseTiming();
        ++move.requestIndex;
        const QString text = move.ToJson();
        state.ResumeTiming();
        server.received(text, true);
        service.Update();
    }
    if (receiver.count != state.iterations()) state.SkipWithError("messages were lost");
}
BENCHMARK(SocketTextToHandler)->UseRealTime();

//! From the loss of the connection to the server until the user is logged in again, at 60 frames a second.
void SocketReconnect(benchmark::State& state) {
    Host host;
    platform::Platform platform;
    QString token;
    platform.run([&](platform::World& world) {
        platform::Call call{.method = "POST",
                            .path = "/api/v2/auth/authenticate",
                            .contentType = "application/json",
                            .body = R"({"deviceGuid":"bench"})"};
        token = Serializer::Deserialize<LoginResponseV2>(world.server.routes.handle(call).body).accessToken;
    });
    SocketService service({.Url = QString("ws://127.0.0.1:%1/Echo").arg(platform.port())}, host.runner, {});
    service.Connect(token, "refresh", 1);
    const auto runUntil = [&](bool isOnline) {
        QElapsedTimer waited;
        waited.start();
        while (service.State().IsAuthenticated() != isOnline && waited.elapsed() < 10'000) {
            QThread::msleep(16);
            service.Update();
            host.loop.step(0.016);
        }
        return service.State().IsAuthenticated() == isOnline;
    };
    bool works = runUntil(true);
    for (auto _ : state) {
        state.PauseTiming();
        host.loop.stepFor(6, 1); // a connection that ends sooner makes the next one wait
        state.ResumeTiming();
        platform.run([](platform::World& world) { world.socket.disconnect(0, {}); });
        works = works && runUntil(false) && runUntil(true);
    }
    if (!works) state.SkipWithError("the connection did not come back");
}
BENCHMARK(SocketReconnect)->UseRealTime()->Iterations(20);

} // namespace

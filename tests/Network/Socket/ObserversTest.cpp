#include "Network/Socket/Observers/BaseSocketObserver.h"
#include "Network/Socket/Observers/MessageIntake.h"
#include "Network/Socket/Services/SocketServiceLocator.h"
#include "SocketFixture.h"

using namespace Network;

namespace {

//! A screen that takes messages through an intake.
class Screen : public host::SceneComponent {
public:
    explicit Screen(QStringList& seen) : seen(seen) {}
    QStringList& seen;

protected:
    void onCreated() override {
        MessageIntake::addTo(this, &Screen::take,
                             [](const ObjectForSend& message) { return message.todo != 0; });
    }
    void onFrame() override { seen << "frame"; }

private:
    void take(const ObjectForSend& message) { seen << QString::number(message.todo); }
};

class Observer : public BaseSocketObserver {
public:
    explicit Observer(QStringList& seen) : seen(seen) {}
    QStringList& seen;
    void OnDisconnected(const QString& reason) override { seen << "disconnected " + reason; }
    void OnReconnecting(int attempt) override { seen << "attempt " + QString::number(attempt); }

protected:
    void HandleMessage(const ObjectForSend& message) override { seen << QString::number(message.todo); }
};

class ObserversTest : public HostTest {
protected:
    ObserversTest() : object(make(root, "Screen")) {}
    ~ObserversTest() override { SocketServiceLocator::Clear(); }

    void registerService() { SocketServiceLocator::Register(nullptr, &registry); }
    void dispatch(std::initializer_list<int> codes) {
        for (const int code : codes)
            registry.DispatchMessage(ObjectForSend(code));
    }

    SocketObserverRegistry registry;
    host::SceneObject* object;
};

TEST_F(ObserversTest, AnIntakeHandsOverOneMessageAFrameWhileItsScreenIsShown) {
    auto* screen = object->add<Screen>(calls);
    dispatch({1}); // nobody is registered: there is no service yet
    registerService();
    loop.step(0.01);
    dispatch({0, 2, 3});
    loop.step(0.01);
    loop.step(0.01);
    loop.step(0.01);
    EXPECT_EQ(taken(), QStringList({"frame", "2", "frame", "3", "frame", "frame"}));

    dispatch({4});
    screen->setEnabled(false);
    dispatch({5});
    screen->setEnabled(true);
    loop.step(0.01);
    EXPECT_EQ(taken(), QStringList{"frame"});

    for (int i = 1; i <= 101; ++i)
        dispatch({i});
    loop.step(0.01);
    EXPECT_EQ(taken(), QStringList({"2", "frame"}));
    screen->remove();
    dispatch({6});
    loop.step(0.01);
    EXPECT_EQ(taken(), QStringList());
}

TEST_F(ObserversTest, ABaseObserverQueuesOnlyWhenTold) {
    auto* direct = object->add<Observer>(calls);
    registerService();
    loop.step(0.01);
    dispatch({1, 2});
    EXPECT_EQ(taken(), QStringList({"1", "2"}));

    direct->useMessageQueue = true;
    dispatch({3, 4});
    EXPECT_EQ(taken(), QStringList());
    loop.step(0.01);
    EXPECT_EQ(taken(), QStringList{"3"});
    object->setActive(false);
    object->setActive(true);
    loop.step(0.01);
    EXPECT_EQ(taken(), QStringList());
}

TEST_F(ObserversTest, NoticesWaitForTheEndOfAPauseAndMessagesAreLost) {
    registerService();
    object->add<Observer>(calls);
    registry.PausedLifecycleEventCapacity = 2;
    registry.Pause();
    registry.NotifyDisconnected("early");
    registry.NotifyDisconnected("late");
    registry.NotifyReconnecting(1);
    dispatch({1});
    EXPECT_EQ(taken(), QStringList());
    registry.Resume();
    EXPECT_EQ(taken(), QStringList({"disconnected late", "attempt 1"}));
}

TEST_F(ObserversTest, ReceiversMayChangeTheListsDuringADispatch) {
    struct Once {
        SocketObserverRegistry& registry;
        int calls = 0;
        void take(const ObjectForSend&) {
            ++calls;
            registry.UnregisterGlobalHandler({this, &Once::take});
        }
    };
    Once first{registry}, second{registry};
    registry.RegisterGlobalHandler({&first, &Once::take});
    registry.RegisterGlobalHandler({&second, &Once::take});
    dispatch({1, 2});
    EXPECT_EQ(first.calls, 1);
    EXPECT_EQ(second.calls, 1);

    // A component that went without a word
    auto* gone = new Observer(calls);
    registry.Register(gone);
    delete gone;
    dispatch({3});
    registry.NotifyReconnecting(1);
    EXPECT_EQ(taken(), QStringList());
}

} // namespace

#include "Host/HostFixture.h"

#include "Host/Motion/Tween.h"
#include "Host/Tasks/MainThread.h"

#include <QMouseEvent>
#include <QQmlComponent>
#include <QQuickItem>
#include <QQuickWindow>
#include <QTest>
#include <QThread>

#include <thread>

using namespace host;

TEST_F(HostTest, PhasesOfAFrameComeInOrder) {
    auto* late = root->add<Probe>(calls, "late", 1000);
    auto* early = root->add<Probe>(calls, "early", -1000);
    late->frames = early->frames = true;
    loop.step(0.02);
    taken();
    loop.addPhaseWork(FrameLoop::Phase::Tweens, &loop, [&] { calls << "tweens"; });
    late->startRoutine([&]() -> Routine {
        calls << "routine begins";
        co_await nextFrame();
        calls << "routine";
        co_await endOfFrame();
        calls << "end of frame";
    });
    loop.step(0.041);
    EXPECT_EQ(taken(), QStringList({"routine begins", "early:fixed", "late:fixed", "early:fixed",
                                    "late:fixed", "early:frame", "late:frame", "routine", "tweens",
                                    "early:late", "late:late", "end of frame"}));
    // a long stall costs five fixed steps, the rest is dropped
    loop.step(10);
    EXPECT_EQ(taken().count("early:fixed"), 5);
    loop.step(0.001);
    EXPECT_LE(taken().count("early:fixed"), 1);
}

TEST_F(HostTest, TenSteppedMinutesMoveAllClocksAlike) {
    auto* probe = root->add<Probe>(calls, "probe");
    QQmlComponent source(&engine);
    source.setData(R"(
        import QtQuick
        import Velk.Host
        SceneObject {
            property real value: 0
            property real doneAt: -1
            NumberAnimation on value { to: 100; duration: 300000; easing.type: Easing.Linear }
        })",
                   QUrl("qrc:/test.qml"));
    SceneObject* animated = SceneObject::instantiate(source, root);
    ASSERT_TRUE(animated);

    int seconds = 0, fixed = 0;
    probe->startRoutine([&]() -> Routine {
        while (true) {
            co_await host::seconds(1);
            ++seconds;
        }
    });
    probe->frames = true;
    probe->hook = [&](const QString& call) {
        fixed += call == "fixed";
        calls.clear();
    };
    loop.stepFor(150);
    EXPECT_NEAR(animated->property("value").toDouble(), 50, 0.1);
    loop.clock().setTimeScale(0.5); // QML animations keep to unscaled time
    loop.stepFor(300);
    EXPECT_EQ(animated->property("value").toDouble(), 100);
    loop.clock().setTimeScale(1);
    loop.stepFor(150);
    EXPECT_NEAR(loop.clock().unscaledTime(), 600, 0.01);
    EXPECT_NEAR(loop.clock().time(), 450, 0.01);
    EXPECT_NEAR(fixed, 450 / 0.02, 5);
    probe->hook = {};
    EXPECT_NEAR(seconds, 450, 10); // each wait may end up to a frame late
}

TEST_F(HostTest, RoutinesEndWithTheirOwnersActivity) {
    auto* object = make(root);
    auto* probe = object->add<Probe>(calls, "probe");
    struct Flag {
        bool& flag;
        ~Flag() { flag = true; }
    };
    bool destroyed = false;
    int ticks = 0;
    const auto count = [&]() -> Routine {
        const Flag flag{destroyed};
        while (true) {
            ++ticks;
            co_await nextFrame();
        }
    };
    const RoutineHandle handle = probe->startRoutine(count);
    EXPECT_EQ(ticks, 1);
    loop.step(0.02);
    EXPECT_EQ(ticks, 2);
    probe->setEnabled(false); // only the object's activity counts
    loop.step(0.02);
    EXPECT_EQ(ticks, 3);
    object->setActive(false);
    EXPECT_FALSE(handle.isRunning());
    EXPECT_TRUE(destroyed);
    EXPECT_FALSE(probe->startRoutine(count).isRunning());
    object->setActive(true);
    loop.step(0.02);
    EXPECT_EQ(ticks, 3);
}

TEST_F(HostTest, ARoutineCanStopItselfFromInsideItsCallChain) {
    auto* probe = root->add<Probe>(calls, "probe");
    RoutineHandle handle;
    QStringList steps;
    handle = probe->startRoutine([&]() -> Routine {
        co_await nextFrame();
        const auto nested = [&]() -> Routine {
            steps << "stops";
            handle.stop();
            steps << "completes its segment";
            co_return;
        };
        co_await nested();
        steps << "never";
    });
    loop.stepFor(0.1);
    EXPECT_EQ(steps, QStringList({"stops", "completes its segment"}));
    EXPECT_FALSE(handle.isRunning());

    // hiding the owner from within has the same effect
    probe->startRoutine([&]() -> Routine {
        root->setActive(false);
        steps << "hidden";
        co_await nextFrame();
        steps << "never";
    });
    root->setActive(true);
    loop.stepFor(0.1);
    EXPECT_EQ(steps.last(), "hidden");
}

TEST_F(HostTest, RoutinesWaitForTimeConditionsAndEachOther) {
    auto* probe = root->add<Probe>(calls, "probe");
    bool open = false;
    QStringList steps;
    const auto tell = [&](const char* what) {
        steps << QString("%1 %2").arg(what).arg(qRound(loop.clock().unscaledTime() * 10));
    };
    const RoutineHandle other = probe->startRoutine([&]() -> Routine {
        co_await realSeconds(2);
        tell("real");
    });
    probe->startRoutine([&]() -> Routine {
        co_await host::seconds(0.5);
        tell("scaled");
        const auto failing = []() -> Routine {
            co_await nextFrame();
            throw std::runtime_error("nested");
        };
        try {
            co_await failing();
        } catch (const std::exception& error) {
            tell(error.what());
        }
        co_await until([&] { return open; });
        tell("open");
        co_await other;
        tell("other");
    });
    loop.clock().setTimeScale(0.5);
    for (int i = 0; i < 30; ++i) {
        open = i >= 14;
        loop.step(0.1);
    }
    EXPECT_EQ(steps, QStringList({"scaled 10", "nested 11", "open 15", "real 20", "other 20"}));
}

TEST(RestingLoopTest, WhateverHappensWakesTheLoop) {
    FrameLoop loop;
    QQuickWindow window;
    window.resize(100, 100);
    window.show();
    loop.setWindow(&window);
    bool mayRest = true;
    loop.setMayRest([&] { return mayRest; });
    loop.start();
    const auto rests = [&] { return loop.isResting(); };
    const struct {
        const char* what;
        std::function<void()> happen;
    } cases[] = {
        {"a touch",
         [&] {
             QMouseEvent press(QEvent::MouseButtonPress, {5, 5}, {5, 5}, Qt::LeftButton, Qt::LeftButton, {});
             QCoreApplication::sendEvent(&window, &press);
         }},
        {"something to draw", [&] { window.contentItem()->setScale(window.contentItem()->scale() / 2); }},
        {"a tween", [&] { tween::moveX(window.contentItem(), 5, 0.1); }},
        {"another thread's work",
         [&] {
             bool restedThen = true;
             std::thread([&] { MainThread::post([&] { restedThen = loop.isResting(); }); }).join();
             EXPECT_TRUE(QTest::qWaitFor([&] { return !restedThen; }));
         }},
    };
    for (const auto& [what, happen] : cases) {
        SCOPED_TRACE(what);
        ASSERT_TRUE(QTest::qWaitFor(rests, 20000));
        bool hasWoken = false;
        const auto watch = QObject::connect(&loop, &FrameLoop::frameEnded, &loop,
                                            [&] { hasWoken = hasWoken || !loop.isResting(); });
        happen();
        EXPECT_TRUE(QTest::qWaitFor([&] { return hasWoken; }));
        QObject::disconnect(watch);
    }
    mayRest = false;
    loop.stir();
    EXPECT_FALSE(QTest::qWaitFor(rests, 1500));
}

TEST(RealTimeLoopTest, EveryFrameOfAMovementIsDrawn) {
    qputenv("QT_QPA_UPDATE_IDLE_TIME", "8"); // the window asks late
    FrameLoop loop;
    QQuickWindow window;
    window.resize(100, 100);
    window.show();
    loop.setWindow(&window);
    loop.start();
    int frames = 0, drawn = 0;
    QQuickItem item(window.contentItem());
    tween::moveX(&item, 1000, 1);
    QObject::connect(&loop, &FrameLoop::frameEnded, &loop, [&] { ++frames; });
    QObject::connect(&window, &QQuickWindow::afterRendering, &loop, [&] { ++drawn; });
    ASSERT_TRUE(QTest::qWaitFor([&] { return item.x() == 1000; }, 20000));
    EXPECT_GT(drawn, frames * 0.7) << frames;
}

TEST(PatientLoopTest, TimeWaitsForSlowFrames) {
    FrameLoop loop(FrameLoop::Mode::Patient);
    loop.addPhaseWork(FrameLoop::Phase::Clocks, &loop, [] { QThread::msleep(200); });
    const auto before = RealTime::now();
    loop.start();
    ASSERT_TRUE(QTest::qWaitFor([&] { return loop.clock().frame() >= 5; }, 30'000));
    const double most = double(loop.clock().frame()) * FrameLoop::longestPatientFrame + 1e-6;
    EXPECT_GT(loop.clock().time(), most / 2);
    EXPECT_LT(loop.clock().time(), most);
    EXPECT_LT(std::chrono::duration<double>(RealTime::now() - before).count(), most);
}

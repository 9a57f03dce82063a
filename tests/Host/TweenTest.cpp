/*
 * Plays tweens and sequences on a frame loop that the tests step by hand, then compares the
 * target's values and the callbacks that fired. Time passes only through loop.step, loop.stepFor
 * and run, so an expected value can be worked out from the seconds stepped; most tests choose
 * Ease::Linear for that, since the default curve is out-quad. Callbacks made by note() append to
 * `calls`, and taken() hands over what was noted since it was last asked, so a bare taken() clears
 * the list before the part that counts.
 */
#include "Host/Motion/Tween.h"
#include "HostFixture.h"

#include <QColor>

#include <cmath>

using namespace host;

class TweenTest : public HostTest {
protected:
    SceneObject* item = make(root, "Item");
    // The text is copied into the closure because the callback fires in a later frame, after the
    // argument is gone.
    std::function<void()> note(const QString& what) {
        return [this, what] { calls << what; };
    }
    //! Frames of 0.1 s.
    void run(double seconds) { loop.stepFor(seconds, 0.1); }
};

TEST(EaseTest, CurvesHitTheirKnownValues) {
    struct Case {
        Ease ease;
        double at, value;
    };
    const double s = Ease::defaultOvershoot;
    // Expected values are the formulas worked out at one point. OutElastic at 0.3 is 1 - 2^-3 *
    // sin(pi / 2) = 0.875. OutBounce first touches 1 at 1 / 2.75 and dips to 0.75 halfway through
    // the next hop. Flash with 3 goes up, down and up in thirds, so it is halfway down at 0.5 and
    // back at 0 at 2/3.
    const Case cases[] = {
        {Ease(), 0.5, 0.75}, // out-quad
        {Ease::Linear, 0.3, 0.3},
        {Ease::InSine, 0.5, 1 - std::sqrt(0.5)},
        {Ease::InQuad, 0.5, 0.25},
        {Ease::InOutQuad, 0.25, 0.125},
        {Ease::InOutCubic, 0.75, 1 - 0.0625},
        {Ease::OutCubic, 0.5, 0.875},
        {Ease::OutQuart, 0.5, 1 - 0.0625},
        {Ease::OutCirc, 0.5, std::sqrt(0.75)},
        {Ease::OutExpo, 0.5, 1 - 1.0 / 32},
        {Ease::InBack, 0.5, 0.25 * ((s + 1) * 0.5 - s)},
        {Ease::OutBack, 0.5, 1 - 0.25 * ((s + 1) * 0.5 - s)},
        {Ease(Ease::OutBack, 1.3), 0.5, 1 - 0.25 * (2.3 * 0.5 - 1.3)},
        {Ease::OutElastic, 0.3, 1 - std::exp2(-3) * std::sin(0.075 * 2 * M_PI / 0.3)},
        {Ease::OutBounce, 1 / 2.75, 1},
        {Ease::OutBounce, 1.5 / 2.75, 0.75},
        {Ease::Flash, 0.25, 0.25},
        {Ease(Ease::Flash, 3), 0.5, 0.5},
        {Ease(Ease::Flash, 3), 2.0 / 3, 0},
        {Ease([](double t) { return t * 10; }), 0.5, 5},
    };
    for (size_t i = 0; i < std::size(cases); ++i)
        EXPECT_NEAR(cases[i].ease(cases[i].at), cases[i].value, 1e-12) << "case " << i;
    // Both ends are compared exactly, without the tolerance used above, so a curve that merely
    // comes close to 0 or 1 fails.
    for (int curve = Ease::Linear; curve <= Ease::InOutBounce; ++curve) {
        EXPECT_EQ(Ease(Ease::Curve(curve))(0), 0) << curve;
        EXPECT_EQ(Ease(Ease::Curve(curve))(1), 1) << curve;
    }
}

// Several tweens run on one item at once because each drives a different property. In the middle
// the values may carry rounding, but the end has to be the given value itself: the rotation passes
// 360 on its way from 350 and then reads 10, not 370.
TEST_F(TweenTest, EveryKindOfTargetPassesTheMiddleAndEndsExactly) {
    item->setSize({100, 200});
    item->setRotation(350);
    tween::move(item, {30, -7}, 1).ease(Ease::Linear);
    tween::resize(item, {200, 100}, 1).ease(Ease::Linear);
    tween::scale(item, {3, 1}, 1).ease(Ease::Linear);
    tween::rotate(item, 10, 1).ease(Ease::Linear); // over 360, not back through 180
    tween::rotateBy(item, 900, 1, Axis::Y).ease(Ease::Linear);
    tween::fade(item, 0, 1).ease(Ease::Linear);
    double number = 0;
    tween::value(item, 10, 20, 1, [&](double value) { number = value; }).ease(Ease::Linear);
    run(0.5);
    EXPECT_EQ(item->position(), QPointF(15, -3.5));
    EXPECT_EQ(item->size(), QSizeF(150, 150));
    EXPECT_EQ(ItemPose::scaleOf(item), QPointF(2, 1));
    EXPECT_NEAR(item->rotation(), 360, 1e-9);
    EXPECT_NEAR(ItemPose::angleOf(item, Axis::Y), 450, 1e-9);
    EXPECT_NEAR(item->opacity(), 0.5, 1e-9);
    EXPECT_NEAR(number, 15, 1e-9);
    run(0.5);
    EXPECT_EQ(item->position(), QPointF(30, -7));
    EXPECT_EQ(item->rotation(), 10);
    EXPECT_EQ(item->opacity(), 0);
    EXPECT_EQ(number, 20);
    // 900 degrees about the y axis: seen from behind, three times as wide about the centre
    const QPointF left = item->mapToItem(root, QPointF(100, 50)) - item->mapToItem(root, QPointF(0, 50));
    // The line from x 0 to x 100 is measured by its length because the item is also turned by 10
    // degrees in the plane. Scaled by 3 it is 300 long. 900 degrees are two and a half turns,
    // which leaves the item mirrored, so the x difference is negative.
    EXPECT_NEAR(std::hypot(left.x(), left.y()), 300, 1e-3);
    EXPECT_LT(left.x(), 0);

    tween::scale(item, 1, 0);
    EXPECT_EQ(item->scale(), 1);
    EXPECT_EQ(ItemPose::scaleOf(item), QPointF(1, 1));
}

// Values are rounded to what the property holds: halfway from red to blue each channel is 127.5,
// which becomes 128 or 0x80, and halfway from 0 to 9 the int property gets 5 for 4.5.
TEST_F(TweenTest, PropertiesOfQmlItems) {
    QQmlComponent source(&engine);
    source.setData("import QtQuick\nRectangle { color: '#ff0000'; property int count: 0 }", {});
    const std::unique_ptr<QObject> box(source.create());
    ASSERT_TRUE(box) << qPrintable(source.errorString());
    tween::color(box.get(), QColor("#0000ff"), 1).ease(Ease::Linear);
    tween::property(box.get(), "count", 9, 1).ease(Ease::Linear);
    run(0.5);
    EXPECT_EQ(box->property("color").value<QColor>().name(), "#800080");
    EXPECT_EQ(box->property("count"), 5);
    run(0.5);
    EXPECT_EQ(box->property("color").value<QColor>().name(), "#0000ff");
    EXPECT_EQ(box->property("count"), 9);
}

// The text has nine characters with the space, so 0.9 s reveals one per 0.1 s and 0.3 s shows
// three. The count is 0 as soon as the tween is made, before any frame, and the finished tween
// leaves -1 rather than 9.
TEST_F(TweenTest, ATextAppearsCharacterByCharacter) {
    QQmlComponent source(&engine);
    source.setData("import Velk.Host\nRevealText { text: 'سلام دوست' }", {});
    const std::unique_ptr<QObject> text(source.create());
    ASSERT_TRUE(text) << qPrintable(source.errorString());
    tween::reveal(qobject_cast<QQuickItem*>(text.get()), 0.9).ease(Ease::Linear);
    EXPECT_EQ(text->property("revealed"), 0);
    run(0.3);
    EXPECT_NEAR(text->property("revealed").toDouble(), 3, 1e-9);
    run(0.6);
    EXPECT_EQ(text->property("revealed"), -1);
}

TEST_F(TweenTest, PunchAndShakeStayInBoundsAndComeHome) {
    item->setPosition({10, 20});
    tween::punchScale(item, 0.5, 1, 5, 0).ease(Ease::Linear);
    tween::shake(item, {15, 0}, 1, 18);
    // The lowest value starts at 9, above any scale expected here, so the first frame replaces it.
    double highest = 0, lowest = 9, furthest = 0;
    // The 49 frames of 0.02 s end at 0.98 s, just short of the duration. The step after the loop
    // reaches 1 s, where scale and position must be back exactly at their start.
    for (int i = 0; i < 49; ++i) {
        loop.step(0.02);
        highest = std::max(highest, item->scale());
        lowest = std::min(lowest, item->scale());
        furthest = std::max(furthest, std::abs(item->x() - 10));
        EXPECT_NEAR(item->y(), 20, 1e-9);
    }
    // The punch adds its full 0.5 to the scale of 1. The shake has no y part, so just x may leave
    // its place, by at most 15.
    EXPECT_NEAR(highest, 1.5, 1e-9);
    EXPECT_NEAR(lowest, 1, 1e-9) << "without elasticity it never swings to the other side";
    EXPECT_GT(furthest, 5);
    EXPECT_LE(furthest, 15);
    loop.step(0.02);
    EXPECT_EQ(item->scale(), 1);
    EXPECT_EQ(item->position(), QPointF(10, 20));
}

TEST_F(TweenTest, DelayLoopsAndClocks) {
    // After the delay x is 40, so halfway through the 0.2 s it stands at 40 + 60 / 2 = 70. Had the
    // start been read when the tween was made, it would count from 0 and give 50.
    tween::moveX(item, 100, 0.2).ease(Ease::Linear).delay(0.5).onComplete(note("moved"));
    item->setX(40); // the start counts from the end of the delay
    run(0.5);
    EXPECT_EQ(item->x(), 40);
    run(0.1);
    EXPECT_NEAR(item->x(), 70, 1e-9);
    run(0.1);
    EXPECT_EQ(taken(), QStringList{"moved"});

    item->setX(0);
    // One way takes 0.5 s. At 0.7 s the item is 0.2 s into the way back, at 10 - 4 = 6; at 1.4 s
    // it is 0.4 s into the third leg, at 8.
    const TweenHandle floating = tween::moveX(item, 10, 0.5).ease(Ease::Linear).pingPong();
    run(0.7);
    EXPECT_NEAR(item->x(), 6, 1e-9);
    run(0.7);
    EXPECT_NEAR(item->x(), 8, 1e-9);
    EXPECT_TRUE(floating.isRunning());
    floating.complete();
    EXPECT_EQ(item->x(), 0) << "an endless loop ends at home";
    // repeat(2) means two rounds in all, not two more: at 0.9 s the second round is at 8, and at 1
    // s the tween completes once for both.
    tween::moveX(item, 10, 0.5).ease(Ease::Linear).repeat(2).onComplete(note("repeated"));
    run(0.9);
    EXPECT_NEAR(item->x(), 8, 1e-9);
    run(0.1);
    EXPECT_EQ(item->x(), 10);
    EXPECT_EQ(taken(), QStringList{"repeated"});

    // At half speed a one-second tween takes two seconds of stepping. The unscaled one ignores
    // that and ends after the first.
    loop.clock().setTimeScale(0.5);
    tween::moveX(item, 0, 1).onComplete(note("scaled"));
    tween::moveY(item, 5, 1).unscaled().onComplete(note("real"));
    run(1);
    EXPECT_EQ(taken(), QStringList{"real"});
    run(1);
    EXPECT_EQ(taken(), QStringList{"scaled"});
}

TEST_F(TweenTest, NoDurationIsDoneWithTheStatement) {
    // The callbacks are chained on after move() has returned and still fire, so a tween without
    // duration acts at the end of the whole statement and not inside move(). No frame is stepped
    // here.
    tween::move(item, {5, 6}, 0).onStep(note("step")).onComplete(note("done"));
    EXPECT_EQ(item->position(), QPointF(5, 6));
    EXPECT_EQ(taken(), QStringList({"step", "done"}));
}

// Every case stops the same tween at half its way. The extra second afterwards proves that nothing
// moves on: x stays at 50 after a kill and at 100 after a completion, and exactly one of the two
// callbacks has fired.
TEST_F(TweenTest, KillStopsAndCompleteJumpsByHandleTargetOwnerAndAll) {
    auto* owner = root->add<Probe>(calls, "owner");
    loop.step(0);
    taken();
    const auto start = [&] {
        item->setX(0);
        return tween::moveX(item, 100, 1)
            .ease(Ease::Linear)
            .owner(owner)
            .onComplete(note("complete"))
            .onKill(note("kill"))
            .start();
    };
    TweenHandle handle;
    // The lambdas capture `handle` by reference, because each round of the loop assigns it a new
    // tween before calling one of them.
    const std::pair<std::function<void()>, bool> cases[] = {
        {[&] { handle.kill(); }, false},
        {[&] { tween::kill(item); }, false},
        {[&] { tween::killOwnedBy(owner); }, false},
        {[&] { tween::killAll(); }, false},
        {[&] { handle.complete(); }, true},
        {[&] { tween::complete(item); }, true},
        {[&] { tween::completeOwnedBy(owner); }, true},
    };
    for (const auto& [end, completes] : cases) {
        handle = start();
        run(0.5);
        end();
        EXPECT_FALSE(handle.isRunning());
        run(1);
        EXPECT_NEAR(item->x(), completes ? 100 : 50, 1e-9);
        EXPECT_EQ(taken(), QStringList{completes ? "complete" : "kill"});
    }
}

// Covers three ways to lose a tween: its target is deleted, its target goes with a removed parent,
// or its owner is removed while the target lives on. None of them may call back, not even onKill.
TEST_F(TweenTest, DiesWithTargetAndOwnerWithoutACall) {
    auto* owner = make(root);
    auto* plain = new QQuickItem(make(root));
    tween::moveX(item, 9, 1).onComplete(note("target")).onKill(note("target killed"));
    tween::moveX(plain, 9, 1).onComplete(note("plain"));
    const TweenHandle owned =
        tween::moveY(root, 9, 1).owner(owner).onStep(note("owner")).onComplete(note("owner"));
    auto sequence = tween::sequence(owner);
    sequence.append(tween::fade(root, 0, 0.5).onComplete(note("part"))).call(note("call"));
    sequence.start();
    run(0.2);
    taken();
    delete item;
    qobject_cast<SceneObject*>(plain->parentItem())->remove();
    owner->remove();
    // Two seconds are longer than any of these tweens, so a callback that had survived would have
    // fired by now.
    loop.step(2);
    EXPECT_EQ(taken(), QStringList());
    EXPECT_FALSE(owned.isRunning());
}

// moveX replaces a move of the same item, but not before its delay is over. At 0.4 s the out-quad
// move is still at 100 * (1 - 0.36) = 64. At 0.5 s the new tween takes over and "stale" is not
// noted, while the fade drives another property and completes.
TEST_F(TweenTest, ASecondTweenReplacesTheFirst) {
    tween::move(item, {100, 0}, 1).onComplete(note("stale"));
    tween::fade(item, 0, 1).onComplete(note("other subject"));
    tween::moveX(item, 50, 0.5).delay(0.5).onComplete(note("new"));
    run(0.4);
    EXPECT_GT(item->x(), 50) << "a delayed tween replaces nothing yet";
    run(2);
    EXPECT_EQ(item->x(), 50);
    EXPECT_EQ(taken(), QStringList({"other subject", "new"}));
}

TEST_F(TweenTest, SequenceKeepsItsOrderWhateverTheFrames) {
    for (const double frame : {0.05, 5.0}) {
        item->setX(0);
        item->setOpacity(1);
        auto sequence = tween::sequence(item);
        // On the timeline append starts at the current end, join starts with the part before it,
        // and callAt and insert take a time from the start. So the fade ends at 0.2, the move at
        // 0.4, the pause at 0.6, the inserted fade at 0.8 and the way back at 1.
        sequence.append(tween::moveX(item, 10, 0.4).onComplete(note("moved")))
            .join(tween::fade(item, 0.5, 0.2).onComplete(note("faded")))
            .pause(0.2)
            .call(note("paused"))
            .append(tween::moveX(item, 0, 0.4).onComplete(note("back")))
            .callAt(0.3, note("midway"))
            .insert(0.7, tween::fade(item, 1, 0.1).onComplete(note("shown")))
            .onComplete(note("end"));
        EXPECT_EQ(sequence.duration(), 1);
        sequence.start();
        // The 5 s frame is longer than the whole sequence, so the callbacks have to follow their
        // times on the timeline, even when several fall into one frame.
        loop.stepFor(1, frame);
        EXPECT_EQ(taken(), QStringList({"faded", "midway", "moved", "paused", "shown", "back", "end"}));
        EXPECT_EQ(item->x(), 0);
        EXPECT_EQ(item->opacity(), 1);
    }
}

TEST_F(TweenTest, SequencesLoopBothWaysAndNest) {
    const auto zigzag = [&] {
        auto inner = tween::sequence(item);
        inner.append(tween::moveX(item, 10, 1).ease(Ease::Linear))
            .append(tween::moveX(item, 0, 1).ease(Ease::Linear));
        return inner;
    };
    auto there = tween::sequence(item);
    // One way lasts 3 s: two for the nested zigzag and one for y. On the way back 4.3 s mirrors 6
    // - 4.3 = 1.7 s, where the zigzag is 0.7 of its way from 10 to 0, at x 3.
    there.append(zigzag()).append(tween::moveY(item, 10, 1).ease(Ease::Linear)).pingPong(2);
    const TweenHandle handle = there.start();
    // after 2.5 s y is halfway; the way back mirrors it
    const std::pair<double, QPointF> places[] = {{0.5, {5, 0}}, {1.5, {5, 0}}, {2.5, {0, 5}}, {3.5, {0, 5}},
                                                 {4.3, {3, 0}}, {5, {10, 0}},  {5.5, {5, 0}}, {6, {0, 0}}};
    double now = 0;
    for (const auto& [time, place] : places) {
        run(time - now);
        now = time;
        EXPECT_NEAR(item->x(), place.x(), 1e-6) << time;
        EXPECT_NEAR(item->y(), place.y(), 1e-6) << time;
    }
    EXPECT_FALSE(handle.isRunning());

    auto again = zigzag();
    again.call(note("round")).repeat(3);
    again.start();
    // A round lasts 2 s, so 5 s end in the middle of the third: x is at its far point and "round"
    // has been noted twice.
    run(5);
    EXPECT_NEAR(item->x(), 10, 1e-6);
    EXPECT_EQ(taken(), QStringList({"round", "round"}));
}

// The sequence belongs to `item`, so deleting the card ends just that part. The part's own
// callback is dropped, but the call after it still comes.
TEST_F(TweenTest, APartWhoseTargetIsGoneIsPassedOver) {
    auto* card = make(root);
    auto deal = tween::sequence(item);
    deal.append(tween::moveX(card, 10, 1).onComplete(note("card"))).call(note("dealt"));
    deal.start();
    run(0.5);
    delete card;
    run(0.5);
    EXPECT_EQ(taken(), QStringList{"dealt"});
}

TEST_F(TweenTest, CallbacksMayEndThrowAndStartAnything) {
    auto* card = make(root);
    // The callback deletes the very target of the tween that is calling it and then throws, so the
    // tween must not touch the target afterwards and the frame loop has to go on.
    tween::moveX(card, 10, 0.1).onComplete([&] {
        delete card;
        throw std::runtime_error("expected");
    });
    auto sequence = tween::sequence(item);
    sequence.call([] { tween::killAll(); }).call(note("never")).onComplete(note("never"));
    sequence.delay(0.2).start();
    run(0.3);
    for (int i = 0; i < 100; ++i)
        tween::moveX(make(root), 1, 0.1).onComplete([this] {
            tween::moveX(make(root), 1, 0.1).onComplete(note("second"));
        });
    run(0.2);
    EXPECT_EQ(taken().count("second"), 100);
}

// A routine can await a tween, a handle or a sequence. A kill resumes it just as an end does, so
// code after co_await must not assume that the target value was reached. `fading` lives outside
// the routine so that the test can kill it.
TEST_F(TweenTest, RoutinesWaitForEndsAndKills) {
    auto* owner = root->add<Probe>(calls, "owner");
    loop.step(0);
    taken();
    TweenHandle fading;
    owner->startRoutine([&]() -> Routine {
        co_await tween::moveX(item, 10, 0.3);
        calls << QString("moved %1").arg(item->x());
        fading = tween::fade(item, 0, 10);
        co_await fading;
        calls << "killed";
        auto sequence = tween::sequence(owner);
        sequence.pause(0.2);
        co_await sequence;
        calls << "sequence";
    });
    run(0.4);
    EXPECT_EQ(taken(), QStringList{"moved 10"});
    fading.kill();
    run(0.1);
    EXPECT_EQ(taken(), QStringList{"killed"});
    run(0.3);
    EXPECT_EQ(taken(), QStringList{"sequence"});
}

// Deactivating the target does not pause its tween: it still completes on time.
TEST_F(TweenTest, GoesOnWhileHidden) {
    tween::moveX(item, 10, 0.3).onComplete(note("hidden"));
    item->setActive(false);
    run(0.3);
    EXPECT_EQ(taken(), QStringList{"hidden"});
}

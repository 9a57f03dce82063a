#include "Host/Motion/AnimationPlayer.h"
#include "HostFixture.h"

using namespace host;

//! A popup: fades in, idles, fades out when its parameter says so.
class AnimationPlayerTest : public HostTest {
protected:
    AnimationPlayerTest() {
        QQmlComponent source(&engine);
        source.setData(R"(
            import QtQuick
            import Velk.Host
            SceneObject {
                id: popup
                active: false
                AnimationPlayer {
                    speedParameter: "speed"
                    AnimationState {
                        name: "In"; next: "Idle"; when: "state"; equals: 1
                        TweenStep { target: popup; property: "opacity"; from: 0; to: 1; duration: 1
                                    easing.type: Easing.Linear }
                        TweenStep { target: popup; property: "x"; from: 50; to: 0; duration: 0.5; together: true }
                    }
                    AnimationState {
                        name: "Idle"; rounds: -1; pingPong: true
                        TweenStep { target: popup; property: "scale"; to: 2; duration: 1; easing.type: Easing.Linear }
                    }
                    AnimationState {
                        name: "Out"; when: "close"
                        TweenStep { target: popup; property: "opacity"; to: 0; duration: 1 }
                    }
                }
            })",
                       {});
        popup = SceneObject::instantiate(source, root);
        player = popup->component<AnimationPlayer>();
        QObject::connect(player, &AnimationPlayer::ended, [this](const QString& state) { calls << state; });
    }
    ~AnimationPlayerTest() override { AnimationPlayer::setAnimationsOn(true); }
    void run(double seconds) { loop.stepFor(seconds, 0.1); }

    SceneObject* popup = nullptr;
    AnimationPlayer* player = nullptr;
};

TEST_F(AnimationPlayerTest, StatesFollowEndsTriggersAndSpeed) {
    popup->setActive(true);
    EXPECT_EQ(player->state(), "In");
    EXPECT_EQ(popup->opacity(), 0);
    EXPECT_EQ(popup->x(), 50);
    run(0.2);
    player->set("speed", 3);
    run(0.1);
    EXPECT_NEAR(popup->opacity(), 0.5, 1e-9);
    player->setSpeed(0);
    run(5);
    EXPECT_NEAR(popup->opacity(), 0.5, 1e-9);
    player->evaluate(0.25);
    EXPECT_NEAR(popup->opacity(), 0.75, 1e-9);
    player->setSpeed(1);
    player->set("speed", 1);
    run(0.3);
    EXPECT_EQ(taken(), QStringList{"In"});
    EXPECT_EQ(player->state(), "Idle");
    player->trigger("close");
    run(1);
    EXPECT_EQ(player->state(), "Out");
    EXPECT_EQ(taken(), QStringList{"Out"});
    player->set("state", 1);
    EXPECT_EQ(player->state(), "In");
    player->trigger("close");
    player->rebind();
    EXPECT_EQ(player->state(), "In");
    EXPECT_FALSE(player->value("state").isValid());
    run(1);
    EXPECT_EQ(taken(), QStringList{"In"});
}

TEST_F(AnimationPlayerTest, TheEndComesWhateverStandsInItsWay) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"hidden", [&] { popup->setActive(false); }},
        {"disabled", [&] { player->setEnabled(false); }},
        {"off", [&] { AnimationPlayer::setAnimationsOn(false); }},
    };
    for (const auto& [name, hinder] : cases) {
        popup->setActive(true);
        player->play("Out");
        hinder();
        EXPECT_EQ(taken(), QStringList()) << name;
        run(name == QString("hidden") ? 1 : 0.2);
        EXPECT_EQ(taken(), QStringList{"Out"}) << name;
        player->play("In");
        run(1);
        EXPECT_EQ(taken(), QStringList{"In"}) << name;
        player->setEnabled(true);
        popup->setActive(false);
    }
    popup->setActive(true);
    run(1);
    EXPECT_EQ(player->state(), "Idle");
    EXPECT_EQ(popup->scale(), 1) << "nothing pulses with animations off";
}

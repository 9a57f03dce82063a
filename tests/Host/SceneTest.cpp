#include "Host/HostFixture.h"

#include "Host/Scene/Ref.h"

#include <QQmlComponent>

using namespace host;

TEST_F(HostTest, ActivityReachesThreeLevelsInsideTheCall) {
    auto* top = make(root, "top");
    QQuickItem plain(top); // a layout or picture in between changes nothing
    auto* middle = make(&plain, "middle");
    auto* low = make(middle, "low");
    low->add<Probe>(calls, "low");
    middle->add<Probe>(calls, "middle");
    top->add<Probe>(calls, "top");
    auto* early = low->add<Probe>(calls, "early", -1000);
    EXPECT_EQ(taken(), QStringList({"low:created", "low:shown", "middle:created", "middle:shown",
                                    "top:created", "top:shown", "early:created", "early:shown"}));

    top->setActive(false);
    EXPECT_EQ(taken(), QStringList({"early:hidden", "top:hidden", "middle:hidden", "low:hidden"}));
    EXPECT_FALSE(low->isVisible());
    EXPECT_TRUE(low->activeSelf());

    middle->setActive(false);
    early->setEnabled(false);
    top->setActive(true);
    EXPECT_EQ(taken(), QStringList({"top:shown"}));
    middle->setActive(true);
    EXPECT_EQ(taken(), QStringList({"middle:shown", "low:shown"}));

    // re-parenting, also of a plain item in between, is a change of activity like any other
    auto* hiddenPlace = make(root);
    hiddenPlace->setActive(false);
    plain.setParentItem(hiddenPlace);
    EXPECT_EQ(taken(), QStringList({"middle:hidden", "low:hidden"}));
    low->setParentObject(root);
    EXPECT_EQ(taken(), QStringList({"low:shown"}));
    plain.setParentItem(top);
    EXPECT_EQ(taken(), QStringList({"middle:shown"}));
}

TEST_F(HostTest, CallbacksMayHideObjectsTheirOwnIncluded) {
    auto* parent = make(root, "parent");
    auto* child = make(parent, "child");
    parent->setActive(false);
    auto* first = parent->add<Probe>(calls, "first");
    parent->add<Probe>(calls, "second");
    child->add<Probe>(calls, "child");
    first->hook = [&](const QString& call) {
        if (call == "shown") parent->setActive(false);
    };
    parent->setActive(true);
    // whoever had not been shown yet hears nothing
    EXPECT_EQ(taken(), QStringList({"first:created", "first:shown", "first:hidden"}));
    EXPECT_FALSE(parent->isActive());
    EXPECT_FALSE(child->isVisible());

    first->hook = [&](const QString& call) {
        if (call == "shown") child->setActive(false);
        if (call == "started") throw std::runtime_error("a fault in a callback");
    };
    parent->setActive(true);
    loop.step(0.02);
    loop.step(0.02);
    EXPECT_EQ(taken(), QStringList({"first:shown", "second:created", "second:shown", "first:started",
                                    "second:started"}));
}

TEST_F(HostTest, DestroyedObjectsReadAsAbsentAndEndInOrder) {
    auto* parent = make(root, "parent");
    parent->add<Probe>(calls, "parent");
    make(parent)->add<Probe>(calls, "a");
    auto* b = make(parent);
    const Ref<Probe> kept(b->add<Probe>(calls, "b"));
    make(parent)->setActive(false);
    taken();
    bool wholeWhenHidden = false;
    kept->hook = [&](const QString& call) {
        if (call == "hidden") wholeWhenHidden = kept && b->parentObject() == parent && !b->isGone();
    };
    parent->remove();
    EXPECT_EQ(taken(), QStringList({"parent:hidden", "a:hidden", "b:hidden", "b:destroyed", "a:destroyed",
                                    "parent:destroyed"}));
    EXPECT_TRUE(wholeWhenHidden);
    EXPECT_EQ(kept.get(), nullptr);
    loop.step(0.02);

    // deleted the plain way, by a view or by C++
    auto* plain = make(root);
    plain->add<Probe>(calls, "c");
    taken();
    delete plain;
    EXPECT_EQ(taken(), QStringList({"c:hidden", "c:destroyed"}));

    // one component alone
    auto* object = make(root);
    auto* gone = object->add<Probe>(calls, "gone");
    object->add<Probe>(calls, "stays");
    taken();
    gone->remove();
    EXPECT_EQ(taken(), QStringList({"gone:hidden", "gone:destroyed"}));
    EXPECT_EQ(object->components().size(), 1u);
}

TEST_F(HostTest, SecondSingletonGoesTheFirstStays) {
    static Ref<Probe> slot;
    const auto claim = [](Probe* probe, Duplicate duplicate) {
        probe->hook = [probe, duplicate](const QString& call) {
            if (call == "created") claimSingleton(slot, probe, duplicate);
        };
    };
    const auto add = [&](const QString& name, Duplicate duplicate) {
        auto* object = make(root, name);
        object->setActive(false);
        claim(object->add<Probe>(calls, name), duplicate);
        object->setActive(true);
        return object;
    };
    auto* first = add("first", Duplicate::RemovesObject);
    auto* second = add("second", Duplicate::RemovesObject);
    auto* third = add("third", Duplicate::RemovesComponent);
    EXPECT_EQ(slot->name, "first");
    EXPECT_FALSE(first->isGone());
    EXPECT_TRUE(second->isGone());
    EXPECT_FALSE(third->isGone());
    EXPECT_TRUE(third->components().empty());
    EXPECT_EQ(taken(), QStringList({"first:created", "first:shown", "second:created", "second:destroyed",
                                    "third:created", "third:destroyed"}));
    first->remove();
    EXPECT_EQ(slot.get(), nullptr);
}

TEST_F(HostTest, QmlBuildsObjectsThatActivateWhole) {
    QQmlComponent source(&engine);
    source.setData(R"(
        import QtQuick
        import Velk.Host
        SceneObject {
            property alias inner: inner
            Row { Repeater { model: 3; SceneObject { objectName: "seat" + index } } }
            SceneObject { id: inner; objectName: "inner"; active: false; tag: "x" }
        })",
                   QUrl("qrc:/test.qml"));
    SceneObject* object = SceneObject::instantiate(source, root, {{"objectName", "made"}});
    ASSERT_TRUE(object) << qPrintable(source.errorString());
    EXPECT_TRUE(object->isActive());
    EXPECT_EQ(object->childObjects().size(), 4u);
    ASSERT_TRUE(root->child("made/seat2"));
    EXPECT_TRUE(root->child("made/seat2")->isActive());
    EXPECT_FALSE(object->child("inner")->isActive());
    EXPECT_EQ(object->child("inner")->path(), "Base/made/inner");

    source.setData("import QtQuick\nItem {}", QUrl("qrc:/test.qml"));
    EXPECT_EQ(SceneObject::instantiate(source, root), nullptr);
}

TEST_F(HostTest, OneSceneOnTopOfTheBase) {
    QStringList heard;
    QObject listener;
    QObject::connect(&scenes, &Scenes::loading, &listener,
                     [&](const QString& name) { heard << "loading " + name; });
    QObject::connect(&scenes, &Scenes::loaded, &listener,
                     [&](const QString& name) { heard << "loaded " + name; });
    QObject::connect(&scenes, &Scenes::unloaded, &listener,
                     [&](const QString& name) { heard << "unloaded " + name; });

    scenes.unloadLast(); // only the base: nothing
    EXPECT_EQ(scenes.count(), 1);
    EXPECT_FALSE(scenes.load("../Game"));
    EXPECT_EQ(heard, QStringList());

    const auto load = scenes.loadAsync("Game");
    int frames = 0;
    for (; !load->isDone() && frames < 100; ++frames)
        loop.step(0.02);
    EXPECT_TRUE(load->succeeded());
    EXPECT_GE(frames, 3);
    EXPECT_EQ(scenes.count(), 2);
    EXPECT_EQ(scenes.activeName(), "Base");
    EXPECT_FALSE(scenes.load("Game"));

    auto* survivor = make(make(scenes.rootAt(1)), "survivor");
    survivor->survivesSceneLoads = true;
    survivor->add<Probe>(calls, "survivor");
    make(scenes.rootAt(1))->add<Probe>(calls, "game");
    EXPECT_EQ(scenes.findAll<Probe>().size(), 2u);
    taken();
    scenes.unloadLast();
    scenes.unloadLast();
    EXPECT_EQ(taken(), QStringList({"game:hidden", "game:destroyed"}));
    EXPECT_TRUE(survivor->isActive());
    EXPECT_EQ(scenes.find<Probe>()->name, "survivor");
    EXPECT_EQ(heard, QStringList({"loading Game", "loaded Game", "unloaded Game"}));
    EXPECT_TRUE(scenes.load("Game"));
}

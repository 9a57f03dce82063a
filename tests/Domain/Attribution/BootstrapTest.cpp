#include "Domain/Attribution/Bootstrap/VelkAttributionBootstrap.h"
#include "Domain/Attribution/HubFixture.h"
#include "Domain/Attribution/VelkTracker.h"
#include "Host/HostFixture.h"

#include <QTest>

using AttributionBootstrapTest = HostTest;

TEST_F(AttributionBootstrapTest, TheInstallerComesBeforeABootstrapThatLiesBeforeItInTheScene) {
    host::SceneObject* scene = make(root);
    scene->setActive(false);
    host::SceneObject* first = make(scene);
    first->add<VelkAttributionBootstrap>();
    make(scene)->add<VelkAttributionAutoInstall>();
    scene->setActive(true);
    EXPECT_FALSE(first->component<VelkAttributionBootstrap>());
    auto* running = scenes.find<VelkAttributionBootstrap>();
    ASSERT_TRUE(running);
    EXPECT_EQ(running->object()->objectName(), "VelkAttribution");

    // Its outbox is read and written on other threads
    const auto comesTo = [&](bool isUninitialized) {
        return QTest::qWaitFor(
            [&] {
                loop.step(0.02);
                return (VelkTracker::GetStatus().State == AttributionSystemState::Uninitialized) ==
                           isUninitialized &&
                       host::isWorkerPoolIdle();
            },
            30000);
    };
    ASSERT_TRUE(comesTo(false));
    running->object()->remove();
    EXPECT_TRUE(comesTo(true));
}

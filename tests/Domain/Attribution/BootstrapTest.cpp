#include "Domain/Attribution/Bootstrap/VelkAttributionBootstrap.h"
#include "Domain/Attribution/HubFixture.h"
#include "Domain/Attribution/VelkTracker.h"
#include "Host/HostFixture.h"

using AttributionBootstrapTest = HostTest;

TEST_F(AttributionBootstrapTest, TheInstallerComesBeforeABootstrapThatLiesBeforeItInTheScene) {
    SteppedHours time;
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

    time.pass(std::chrono::seconds(1));
    running->object()->remove();
    time.pass(std::chrono::seconds(2));
    EXPECT_EQ(VelkTracker::GetStatus().State, AttributionSystemState::Uninitialized);
}

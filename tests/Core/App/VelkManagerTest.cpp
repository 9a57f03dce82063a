/*
 * Drives the app root through start, pause and scene changes on a simulated host. The root is
 * built on an inactive object, so a test can still change its factories, data or panels;
 * setActive(true) then runs the creation. Outcomes are read from the collected error log, the
 * recording analytics and the state of the scene objects. The root registers itself as the
 * instance before its creation runs, which is why a test must remove one root before starting
 * another.
 */
#include "Core/App/VelkManager.h"
#include "Analytics/GameAnalyticsSdk.h"
#include "Core/Device/AppDevice.h"
#include "Host/Device/RecordingDevice.h"
#include "Host/HostFixture.h"
#include "Storage/GamesManager.h"
#include "UI/Panels/UiManager.h"

namespace {

class VelkManagerTest : public HostTest {
protected:
    VelkManagerTest() {
        GameAnalyticsSdk::use(analytics);
        listening = host::onLog([this](const host::LogEntry& entry) {
            // Keeps what follows the first coloured tag, so the expected texts need no markup. An
            // error without such a tag is still recorded, as an empty string, and makes the
            // comparison of lists fail.
            if (entry.kind == host::LogKind::Error) errors << entry.text.section("</color> ", 1);
        });
    }
    //! An app root on an object that is not active yet.
    VelkManager* makeRoot() {
        auto* object = make(root);
        // Must come before the component is added; on an active object the creation would run
        // before the test could prepare anything.
        object->setActive(false);
        return object->add<VelkManager>();
    }

    std::shared_ptr<RecordingGameAnalytics> analytics = std::make_shared<RecordingGameAnalytics>();
    QStringList errors;
    // Declared after the error list, so it is destroyed first, while the list its callback appends
    // to still exists.
    host::LogSubscription listening;
};

} // namespace

TEST_F(VelkManagerTest, StartsOnceAndKeepsTheFirst) {
    VelkManager* first = makeRoot();
    EXPECT_EQ(VelkManager::Instance(), first); // before its creation ran
    EXPECT_FALSE(first->gamesManager);
    first->setUiManagerComponent(make(root)->add<UiManager>());
    errors.clear(); // of a panel manager without panels
    // Any value other than -1 will do: it lets the later check show that the start itself changed
    // the frame rate.
    loop.setTargetFrameRate(30);
    first->object()->setActive(true);
    EXPECT_FALSE(first->startFailed());
    EXPECT_TRUE(first->gamesManager && first->userApi && first->velkApi);
    EXPECT_EQ(analytics->initialized, 1);
    EXPECT_EQ(analytics->customUserId, QString());
    // The user ID reaches analytics through this call and not through the start, which left it
    // empty.
    first->GameAnalyticsStart("42");
    EXPECT_EQ(analytics->customUserId, "42");
    EXPECT_EQ(loop.targetFrameRate(), -1);

    VelkManager* second = makeRoot();
    // Fetched before activation, because the second root's object is destroyed as it wakes and the
    // component should not be used after that.
    host::SceneObject* place = second->object();
    place->setActive(true);
    EXPECT_TRUE(place->isGone());
    EXPECT_EQ(VelkManager::Instance(), first);
    EXPECT_EQ(errors,
              QStringList("[VelkManager] Duplicate instance detected in Awake. Destroying this GameObject."));
}

TEST_F(VelkManagerTest, TheScreenStaysOnWhileTheAppIsSeen) {
    const host::RecordingDevice device;
    // The device object is shared, so its own screen is kept and put back at the end. The checks
    // in between are EXPECTs, which do not leave the test early and skip that.
    const auto screen = std::exchange(appDevice().screen, device.screen);
    VelkManager* app = makeRoot();
    app->object()->setActive(true);
    EXPECT_TRUE(device.screen->isAwake);
    // Pausing must let the screen sleep, and resuming must keep it awake again.
    for (const bool isPaused : {true, false}) {
        loop.dispatchPause(isPaused);
        EXPECT_EQ(device.screen->isAwake, !isPaused);
    }
    appDevice().screen = screen;
}

TEST_F(VelkManagerTest, AFailedStartSaysWhatIsMissing) {
    struct Case {
        const char* what;
        std::function<void(VelkManager&)> breakIt;
        QStringList errors;
    };
    const QString factory = "[VelkManager] CreatorFactory failed — critical dependencies missing";
    const QString noScreen =
        "[VelkManager] Cannot show error UI — uiManager is null. Check Inspector assignments.";
    // Each case breaks one thing and lists the first lines of the errors in the order they are
    // logged. The first two stop in the factory step, so the missing panel manager is not yet
    // reported as critical. The third passes that step and fails in the validation, which names
    // both missing parts. None of these roots has a panel manager, so each list ends with the
    // message that no error screen can be shown.
    const Case cases[] = {
        {"no server environments",
         [](VelkManager& app) { app.factories.networkConfig = {}; },
         {"[VelkManager] NetworkConfig.Instance returned null", factory, noScreen}},
        {"a service throws",
         [](VelkManager& app) {
             app.factories.gamesManager = [](VelkManager&) -> std::shared_ptr<GamesManager> {
                 throw std::runtime_error("broken");
             };
         },
         {"[VelkManager] CreatorFactory exception: broken", factory, noScreen}},
        {"no panels and no data",
         [](VelkManager& app) { app.userData.reset(); },
         {"[VelkManager] CRITICAL: uiManager is null", "[VelkManager] CRITICAL: userData is null",
          "[VelkManager] ValidateDependencies failed — missing critical services", noScreen}},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.what);
        VelkManager* app = makeRoot();
        test.breakIt(*app);
        // Cleared after the root is made and broken, so that only messages from the activation are
        // compared.
        errors.clear();
        app->object()->setActive(true);
        QStringList firstLines;
        for (const QString& error : std::as_const(errors))
            firstLines << error.section('\n', 0, 0);
        EXPECT_EQ(firstLines, test.errors);
        EXPECT_TRUE(app->startFailed());
        // The recorder is shared by the cases, so zero here also covers the failed starts before
        // this one.
        EXPECT_EQ(analytics->initialized, 0);
        // Without this the next root would wake up as a duplicate of this one.
        app->object()->remove();
    }
}

TEST_F(VelkManagerTest, GameScenesComeAndGo) {
    VelkManager* app = makeRoot();
    host::SceneObject* lobby = make(root);
    host::SceneObject* camera = make(root);
    SceneManage& scene = *app->SceneManage;
    scene.SocialNetworkSceneName = "Base";
    scene.UIRootObject = lobby;
    scene.mainCam = camera;

    scene.loadScene("Game"); // leaves the lobby as it is
    EXPECT_TRUE(lobby->isActive());
    // The camera moves under the root of the newly loaded scene, index 1, and returns to the first
    // scene's root on unloading.
    EXPECT_EQ(camera->parentObject(), scenes.rootAt(1));
    scene.UnloadLastScene();
    scene.UnloadLastScene(); // a second time must not take the lobby
    EXPECT_EQ(scenes.count(), 1);
    EXPECT_EQ(camera->parentObject(), root);

    // Unlike loadScene, the asynchronous way hides the lobby once the game scene is there.
    auto loading = scene.loadSceneAsync("Game");
    loop.stepFor(0.5);
    EXPECT_TRUE(loading.isReady());
    EXPECT_FALSE(lobby->isActive());
    // "Base" is the name set as SocialNetworkSceneName above, so this goes back instead of loading
    // more: the lobby reappears and the scene count falls from two to one.
    auto leaving = scene.loadSceneAsync("Base");
    loop.stepFor(0.1);
    EXPECT_TRUE(lobby->isActive());
    EXPECT_EQ(scenes.count(), 1);

    // A name that is no known scene must still finish, or whoever waits for it would hang, and it
    // must leave the lobby visible.
    auto unknown = scene.loadSceneAsync("file:///etc/passwd");
    loop.stepFor(0.5);
    EXPECT_TRUE(unknown.isReady());
    EXPECT_TRUE(lobby->isActive());
}

/*
 * Makes the app's shared services when the root object is created, and gives everyone else access
 * to them. onCreated() claims the place of the one instance, lets CreatorFactory() run the
 * factories in order and has ValidateDependencies() check what the app cannot do without. If
 * either fails, fail() logs the reason and raises the flag that the base scene watches. Analytics
 * starts only after both have succeeded.
 */
#include "Core/App/VelkManager.h"

#include "Analytics/AnalyticsManager.h"
#include "Analytics/GameAnalyticsSdk.h"
#include "Core/Device/AppDevice.h"
#include "Host/Frame/FrameLoop.h"
#include "Host/Log/StackTrace.h"
#include "Host/Motion/Tween.h"
#include "Logging/VelkLog.h"

static host::Ref<VelkManager> theVelkManager;

VelkManager::VelkManager(QObject* parent)
    : SceneComponent(parent), SceneManage(std::make_shared<::SceneManage>()),
      userData(std::make_shared<UserData>()), factories(ServiceFactories::shipped()) {}

VelkManager::~VelkManager() = default;

VelkManager* VelkManager::Instance() {
    // What the search finds is remembered, so later calls need no search while that object lives.
    if (!theVelkManager && host::Scenes::instance())
        if (auto* found = host::Scenes::instance()->find<VelkManager>(true)) theVelkManager = found;
    return theVelkManager;
}

int ownUserId() {
    const VelkManager* root = VelkManager::Instance();
    return root && root->userData && root->userData->user ? root->userData->user->Id : 0;
}

void VelkManager::onCreated() {
    // Instance() may have stored this very object before its creation ran, so only a different one
    // counts as a duplicate. The duplicate leaves before it makes any service.
    if (theVelkManager && theVelkManager != this) {
        VelkLog::Error("[VelkManager] Duplicate instance detected in Awake. Destroying this GameObject.");
        object()->remove();
        return;
    }
    theVelkManager = this;
    object()->survivesSceneLoads = true;
    appDevice().screen->keepAwake(true);
    if (m_mainCamera && SceneManage)
        SceneManage->mainCam = m_mainCamera.data();
    else
        VelkLog::Warning("[VelkManager] Camera.main or SceneManage is null");
    SelectedLanguageByUser = -1;

    if (!CreatorFactory()) return fail("[VelkManager] CreatorFactory failed — critical dependencies missing");
    if (!ValidateDependencies())
        return fail("[VelkManager] ValidateDependencies failed — missing critical services");
    GameAnalyticsStart();
    if (auto* loop = host::FrameLoop::instance()) loop->setTargetFrameRate(-1);
}

// In the background nobody looks at the app
void VelkManager::onPause(bool paused) { appDevice().screen->keepAwake(!paused); }

void VelkManager::fail(const QString& text) {
    VelkLog::Error(text);
    ShowDependencyErrorUI();
}

// Tells whether the service is there afterwards, not whether a factory ran: without a factory, one
// that was set beforehand stays and counts.
template <class Service>
static bool make(std::shared_ptr<Service>& service, const ServiceFactories::Factory<Service>& factory,
                 VelkManager& root) {
    if (factory) service = factory(root);
    return service != nullptr;
}

bool VelkManager::CreatorFactory() {
    try {
        // The first three end the start at once when missing, because later shipped factories use
        // them: socketConnection reads networkConfig, and appApi reaches into
        // fileManagerController.
        if (!make(gamesManager, factories.gamesManager, *this)) {
            VelkLog::Error("[VelkManager] GamesManager creation failed");
            return false;
        }
        if (!make(fileManagerController, factories.fileManagerController, *this)) {
            VelkLog::Error("[VelkManager] FileManagerController creation failed");
            return false;
        }
        if (!make(networkConfig, factories.networkConfig, *this)) {
            VelkLog::Error("[VelkManager] NetworkConfig.Instance returned null");
            return false;
        }
        // From here on the results are not looked at. ValidateDependencies() catches a missing
        // userApi or gameApi; the others may be null even after a successful start.
        make(socketController, factories.socketController, *this);
        make(socketConnection, factories.socketConnection, *this);
        make(velkLocalization, factories.velkLocalization, *this);
        make(userApi, factories.userApi, *this);
        make(gameApi, factories.gameApi, *this);
        make(roomApi, factories.roomApi, *this);
        make(ticketMessageApi, factories.ticketMessageApi, *this);
        make(friendApi, factories.friendApi, *this);
        make(inviteApi, factories.inviteApi, *this);
        make(tokenApi, factories.tokenApi, *this);
        make(appApi, factories.appApi, *this);
        make(botApi, factories.botApi, *this);
        make(velkApi, factories.velkApi, *this);
        return true;
    } catch (const std::exception& error) {
        // Services made before the exception stay set; the caller marks the start as failed.
        VelkLog::Error(QString("[VelkManager] CreatorFactory exception: %1\n%2")
                           .arg(error.what(), host::throwStackTrace(std::current_exception())));
        return false;
    }
}

bool VelkManager::ValidateDependencies() {
    const std::pair<const char*, bool> needed[] = {
        {"uiManager", bool(uiManager)},
        {"userData", userData != nullptr},
        {"gamesManager", gamesManager != nullptr},
        {"networkConfig", networkConfig != nullptr},
        {"fileManagerController", fileManagerController != nullptr},
        {"userApi", userApi != nullptr},
        {"gameApi", gameApi != nullptr},
    };
    // The loop goes on after the first gap, so that the log names every missing service at once.
    bool complete = true;
    for (const auto& [name, present] : needed) {
        if (present) continue;
        complete = false;
        VelkLog::Error(QString("[VelkManager] CRITICAL: %1 is null").arg(name));
    }
    if (complete) VelkLog::Success("[VelkManager] All critical dependencies validated successfully");
    return complete;
}

// Draws nothing itself: the flag and its signal let the base scene show the error, even without a
// uiManager.
void VelkManager::ShowDependencyErrorUI() {
    if (uiManager)
        VelkLog::Error("[VelkManager] Showing dependency error UI");
    else
        VelkLog::Error(
            "[VelkManager] Cannot show error UI — uiManager is null. Check Inspector assignments.");
    m_startFailed = true;
    emit startFailedChanged();
}

void VelkManager::GameAnalyticsStart(const QString& userid) {
    // The SDK takes a custom user id only before it is initialized, so the order matters.
    if (!userid.isEmpty()) GameAnalyticsSdk::current().SetCustomUserId(userid);
    GameAnalyticsSdk::current().Initialize();
}

void VelkManager::onQuit() { AnalyticsManager::LogEvent("OnApplicationQuit"); }

void VelkManager::onDestroyed() {
    // When a duplicate goes, the reference still names the real instance, whose animations must
    // run on. They are all stopped only when no instance is left.
    if (!theVelkManager) host::tween::killAll();
}

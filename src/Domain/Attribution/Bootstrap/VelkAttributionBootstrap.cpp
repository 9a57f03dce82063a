/*
 * Brings the attribution hub up with the app and takes it down again. Install makes a lasting
 * scene object with the bootstrap on it; onCreated claims the single instance, finds and checks
 * the configuration and, if wanted, calls Initialize, whose coroutine builds adapters, store and
 * dispatcher for VelkTracker. Requests such as Flush then run on their own through runGuarded. On
 * quit or destruction close() flushes and shuts down once, and its static completion makes the
 * next start wait.
 */
#include "Domain/Attribution/Bootstrap/VelkAttributionBootstrap.h"

#include "Domain/Attribution/Adapters/VelkLogAttributionLogger.h"
#include "Domain/Attribution/Bootstrap/AttributionProviderCatalog.h"
#include "Domain/Attribution/FileAttributionEventStore.h"
#include "Domain/Attribution/VelkTracker.h"
#include "Host/Files/SettingsAssets.h"
#include "Host/Scene/Scenes.h"
#include "Logging/VelkLog.h"

#include <QThread>

void registerShippedAttributionConfig();

// A configuration added earlier under the asset's name wins over the shipped one. The static's
// initializer runs once, so the shipped one is registered one time at most and then looked up.
static std::shared_ptr<AttributionConfig> assetConfig() {
    if (auto known = host::SettingsAssets::find<AttributionConfig>(AttributionConfig::AssetName))
        return known;
    static const bool isRegistered = [] {
        registerShippedAttributionConfig();
        return true;
    }();
    return isRegistered ? host::SettingsAssets::find<AttributionConfig>(AttributionConfig::AssetName)
                        : nullptr;
}

void VelkAttributionAutoInstall::Install() {
    auto* scenes = host::Scenes::instance();
    if (!scenes || VelkAttributionBootstrap::HasInstance()) return;
    const auto config = assetConfig();
    if (!config || !config->autoInitializeOnStartup) return;
    auto* object = new host::SceneObject(scenes->persistentRoot());
    object->setObjectName("VelkAttribution");
    object->survivesSceneLoads = true;
    object->add<VelkAttributionBootstrap>();
}

void VelkAttributionBootstrap::onCreated() {
    // A refused duplicate leaves before it gets a logger; onDestroyed tells by that that it has no
    // hub to close.
    if (!host::claimSingleton(instance, this, host::Duplicate::RemovesComponent)) {
        VelkLog::Warning(
            "[VelkAttribution] A VelkAttributionBootstrap in the scene was ignored because the hub was "
            "already created from VelkAttributionConfig. Disable autoInitializeOnStartup on that asset "
            "if the scene component must own the config.");
        return;
    }
    if (persistAcrossScenes) object()->survivesSceneLoads = true;
    if (!config) config = assetConfig();
    logger = std::make_shared<VelkLogAttributionLogger>(config && config->debugLogging);
    if (!config) {
        logger->Warning(
            "VelkAttributionBootstrap has no AttributionConfig assigned and VelkAttributionConfig does "
            "not exist; the hub stays uninitialized.");
        return;
    }
    if (logAvailability)
        logger->Info("Provider integrations: " + AttributionProviderCatalog::DescribeAvailability());
    const QStringList problems = config->Validate();
    for (const QString& problem : problems)
        logger->Error("Config: " + problem);
    if (!problems.isEmpty()) {
        logger->Error("AttributionConfig is invalid; the hub will not start. Fix the errors above.");
        return;
    }
    if (initializeOnAwake) Initialize();
}

void VelkAttributionBootstrap::Initialize() {
    // A start that is still running isn't doubled, but once it has finished a further call starts
    // another. None begins after close().
    if (!config || shuttingDown || (initialization && !initialization->isDone())) return;
    // All unknown says nothing, and must not undo what the user has decided
    const auto consent = initialConsent == ConsentSettings() ? std::nullopt : std::optional(initialConsent);
    initialization = host::share(InitializeCoreAsync(config, consent, logger, closing));
}

// Static, with its arguments by value: the coroutine's frame owns what it needs, so it can go on
// after the component is gone.
QCoro::Task<> VelkAttributionBootstrap::InitializeCoreAsync(std::shared_ptr<const AttributionConfig> config,
                                                            std::optional<ConsentSettings> consent,
                                                            Logger logger,
                                                            std::optional<host::Completion<>> before) {
    try {
        // The exchange empties `consent`, so InitializeAsync below gets none and can't put the
        // older decision over a newer one.
        if (before && !before->isDone()) {
            // Said now, so that what the user decides during the wait comes after it
            if (consent) host::detach(VelkTracker::SetConsent(*std::exchange(consent, std::nullopt)));
            const host::Completion<> closed = *before;
            co_await closed;
        }
        const auto providers = AttributionProviderCatalog::Create(*config, logger);
        const auto dispatcher = std::make_shared<SynchronizationContextAttributionDispatcher>();
        const auto store = std::make_shared<FileAttributionEventStore>(
            FileAttributionEventStore::Limits::of(*config), logger);
        const AttributionStatusSnapshot status =
            co_await VelkTracker::InitializeAsync(config, providers, consent, store, dispatcher, logger);
        logger->Info("Initialized: state=" + nameOf(status.State) +
                     " providers=" + VelkTracker::DescribeProviders() +
                     " pending=" + QString::number(status.PendingEventCount));
    } catch (...) {
        logger->Error("Initialization failed (" + currentErrorType() + ").");
    }
}

void VelkAttributionBootstrap::runGuarded(QCoro::Task<> operation, const char* name) {
    // The lambda captures nothing: a coroutine would lose its captures with the temporary lambda,
    // while its parameters live in the frame. The logger is passed along because the component may
    // be gone by then. A cancelled operation leaves no line in the log.
    host::detach([](QCoro::Task<> running, Logger log, QString what) -> QCoro::Task<> {
        try {
            co_await running;
        } catch (const host::Cancelled&) {
        } catch (...) {
            if (log) log->Error(what + " failed (" + currentErrorType() + ").");
        }
    }(std::move(operation), logger, QString::fromLatin1(name)));
}

void VelkAttributionBootstrap::ApplyConsent(const ConsentSettings& settings) {
    // Kept for a later Initialize() too, which would otherwise pass on the consent from before.
    initialConsent = settings;
    runGuarded(VelkTracker::SetConsent(settings), "ApplyConsent");
}
void VelkAttributionBootstrap::SetUserId(const QString& userId) {
    runGuarded(VelkTracker::SetUserId(userId), "SetUserId");
}
void VelkAttributionBootstrap::ClearUserId() { runGuarded(VelkTracker::ClearUserId(), "ClearUserId"); }
void VelkAttributionBootstrap::Flush() { runGuarded(VelkTracker::FlushAsync(), "Flush"); }

void VelkAttributionBootstrap::onPause(bool paused) {
    if (paused && flushOnPause) Flush();
}

void VelkAttributionBootstrap::onFocus(bool focused) {
    if (focused && flushOnPause) Flush();
}

QCoro::Task<> VelkAttributionBootstrap::closeHub(Logger logger) {
    try {
        // The wait for the flush is limited to one second. ShutdownAsync comes after the try
        // block, so it also runs after a timeout or a failed flush.
        const host::Completion<> flushed = host::share(VelkTracker::FlushAsync());
        host::CancellationSource limit;
        limit.cancelAfter(std::chrono::seconds(1));
        co_await flushed.wait(limit.token());
    } catch (const host::Cancelled&) {
        // What a provider didn't take in time waits for the next run
    } catch (...) {
        if (logger) logger->Error("Shutdown failed (" + currentErrorType() + ").");
    }
    co_await VelkTracker::ShutdownAsync();
}

void VelkAttributionBootstrap::close() {
    // Both onQuit and onDestroyed come here; the flag keeps the second from closing the hub again
    // and replacing `closing`.
    if (std::exchange(shuttingDown, true)) return;
    closing = host::share(closeHub(logger));
}

void VelkAttributionBootstrap::onQuit() {
    close();
    // The app ends as soon as nothing is queued; a provider that takes its time is no reason to skip the rest
    host::detach([](host::Completion<> closed) -> QCoro::Task<> {
        // Each round sleeps a millisecond, to spare the processor, and then queues itself again,
        // which keeps the app running until the hub is closed.
        while (!closed.isDone()) {
            QThread::msleep(1);
            co_await host::MainThread::later();
        }
    }(*closing));
}

void VelkAttributionBootstrap::onDestroyed() {
    // The reference may already be empty while its own component is being destroyed, so an empty
    // one doesn't prevent the closing.
    if (instance.get() && instance.get() != this) return;
    if (logger) close(); // one that was refused has none
}

/*
 * Takes attribution providers from configuration to a running state and reports on them. The
 * constructor pairs each configured entry with the adapter registered under its name;
 * InitializeAsync() then sends the providers through the gates for consent and identity, starts
 * them side by side and runs maintenance. RetryProvider() begins a new attempt and ShutdownAsync()
 * cancels what is running and commits the store. The coroutines share the RuntimeProvider objects
 * and interleave at their waits, so state read before a co_await may be out of date after it.
 */
#include "Domain/Attribution/VelkAttributionManager.h"

#include "Domain/Attribution/FileAttributionEventStore.h"

#include <algorithm>

// Turns a null config into an exception that names the argument, in place of a null dereference.
static const AttributionConfig& required(const std::shared_ptr<const AttributionConfig>& config) {
    if (!config) throw std::invalid_argument("config");
    return *config;
}

// Goes by the interfaces that the adapter's class implements, not by what it declares about
// itself. A null adapter yields None, as dynamic_cast passes null through.
static ProviderCapabilities InferCapabilities(IAttributionProvider* adapter) {
    ProviderCapabilities all = ProviderCapabilities::None;
    const auto add = [&](const void* contract, ProviderCapabilities bit) {
        if (contract) all = all | bit;
    };
    add(dynamic_cast<ITrackingProvider*>(adapter), ProviderCapabilities::EventTracking);
    add(dynamic_cast<IPurchaseTrackingProvider*>(adapter), ProviderCapabilities::PurchaseTracking);
    add(dynamic_cast<IAdRevenueProvider*>(adapter), ProviderCapabilities::AdRevenue);
    add(dynamic_cast<IIdentityProvider*>(adapter), ProviderCapabilities::Identity);
    add(dynamic_cast<IConsentProvider*>(adapter), ProviderCapabilities::Consent);
    add(dynamic_cast<IAttributionDataProvider*>(adapter), ProviderCapabilities::AttributionData);
    return all;
}

//! What doesn't fit, or nothing.
static QString ValidateCapabilities(IAttributionProvider* adapter, const AttributionProviderConfig& entry,
                                    ProviderCapabilities implemented) {
    const auto* declaring = dynamic_cast<IProviderCapabilities*>(adapter);
    // An adapter that declares nothing is taken to declare what it implements, so nothing can be
    // extra. One that declares PurchaseTracking and AdRevenue but implements only the former is
    // reported for AdRevenue.
    const auto extra = without(declaring ? declaring->Capabilities() : implemented, implemented);
    if (extra != ProviderCapabilities::None)
        return "Adapter declares unimplemented capability: " + nameOf(extra) + ".";
    // Measured against the implemented interfaces too, so a capability that the adapter has but
    // does not declare still meets the requirement.
    const auto missing = without(entry.requiredCapabilities, implemented);
    if (missing != ProviderCapabilities::None)
        return "Adapter lacks required capability: " + nameOf(missing) + ".";
    return {};
}

// Members are initialized in the order of their declaration, not of this list, so config has to be
// declared before logger, router, retryPolicy and diagnostics, which read it.
VelkAttributionManager::VelkAttributionManager(std::shared_ptr<const AttributionConfig> settings,
                                               const Providers& registeredProviders,
                                               std::shared_ptr<IAttributionEventStore> store,
                                               std::shared_ptr<IAttributionDispatcher> where,
                                               std::shared_ptr<IAttributionLogger> log)
    : config(std::move(settings)), eventStore(std::move(store)), dispatcher(std::move(where)),
      logger(log ? std::move(log)
                 : std::make_shared<EngineConsoleAttributionLogger>(required(config).debugLogging)),
      router(config), retryPolicy(config->maximumRetryAttempts, config->retryBaseSeconds,
                                  config->retryMaximumSeconds, config->retryJitterRatio),
      diagnostics(config->diagnosticsHistorySize) {
    // Comes after the initializers because the default store is given the finished logger.
    if (!eventStore)
        eventStore = std::make_shared<FileAttributionEventStore>(
            FileAttributionEventStore::Limits::of(*config), logger);
    if (!dispatcher) dispatcher = std::make_shared<SynchronizationContextAttributionDispatcher>();

    // Keyed by the trimmed, case-folded name, the way find() compares. Two adapters named "Foo"
    // and " foo" therefore clash and throw, while null adapters and blank names are passed over.
    QHash<QString, std::shared_ptr<IAttributionProvider>> registry;
    for (const auto& adapter : registeredProviders) {
        if (!adapter || isBlank(adapter->Name())) continue;
        const QString name = adapter->Name().trimmed();
        if (registry.contains(name.toCaseFolded()))
            throw std::invalid_argument(
                ("Duplicate attribution provider name: " + name + " (registeredProviders)").toStdString());
        registry.insert(name.toCaseFolded(), adapter);
    }
    // The first entry for a name wins: find() already sees the providers added so far, so a
    // repeated one is ignored. value() gives null where no adapter was registered.
    for (const AttributionProviderConfig& entry : config->providers)
        if (!isBlank(entry.providerName) && !find(entry.providerName))
            addProvider(entry, registry.value(entry.providerName.trimmed().toCaseFolded()));
}

// Adds the provider even if it can't run, so that the status can name it and say why.
void VelkAttributionManager::addProvider(const AttributionProviderConfig& entry,
                                         std::shared_ptr<IAttributionProvider> adapter) {
    const QString key = entry.providerName.trimmed();
    const auto runtime = std::make_shared<RuntimeProvider>(
        RuntimeProvider{.Provider = adapter, .Config = entry, .RetryPolicy = retryPolicy.ForProvider(entry)});
    if (adapter) runtime->Capabilities = InferCapabilities(adapter.get());
    // Disabled is checked first, so an entry that is switched off causes no warning about a
    // missing adapter or unfit capabilities.
    if (!entry.enabled) {
        runtime->State = ProviderState::Disabled;
    } else if (!adapter) {
        runtime->State = ProviderState::NotRegistered;
        logger->Warning("Provider=" + key + " is configured but no adapter was registered for it.");
    } else if (const QString problem = ValidateCapabilities(adapter.get(), entry, runtime->Capabilities);
               !problem.isEmpty()) {
        // Stays set: passesGates() answers Failed from here on, and RetryProvider() does not reset
        // the state.
        runtime->ConfigurationFaulted = true;
        setFailure(*runtime, ProviderState::Failed, "CapabilityMismatch", problem);
        logger->Error("Provider=" + key + " Operation=Configure Error=CapabilityMismatch " + problem);
    }
    providers.push_back(runtime);
}

// Ignores case and surrounding blanks; null if there is no such provider. The shared pointer keeps
// the provider alive across a caller's waits.
VelkAttributionManager::Runtime VelkAttributionManager::find(const QString& providerName) const {
    const QString name = providerName.trimmed();
    for (const Runtime& runtime : providers)
        if (runtime->name().trimmed().compare(name, Qt::CaseInsensitive) == 0) return runtime;
    return nullptr;
}

std::vector<VelkAttributionManager::Runtime> VelkAttributionManager::SnapshotProviders() const {
    // A copy, so callers can wait in the middle of a loop without depending on the member list.
    // The name order keeps logs and status independent of the order in the configuration.
    auto sorted = providers;
    std::sort(sorted.begin(), sorted.end(),
              [](const auto& a, const auto& b) { return a->name() < b->name(); });
    return sorted;
}

AttributionProviderSettings VelkAttributionManager::GetProviderSettings(const QString& providerName) const {
    const Runtime runtime = find(providerName);
    // An unknown name gives default settings and no error.
    return runtime ? AttributionProviderSettings(runtime->Config) : AttributionProviderSettings();
}

void VelkAttributionManager::setState(RuntimeProvider& runtime, ProviderState state, const QString& message) {
    runtime.State = state;
    // An empty message leaves the last one standing, unlike in setFailure(), which overwrites it.
    if (!message.isEmpty()) runtime.LastMessage = message;
    if (state == ProviderState::RetryPending || state == ProviderState::Failed)
        runtime.LastFailureUtc = AttributionTime::utcNow();
}

void VelkAttributionManager::setFailure(RuntimeProvider& runtime, ProviderState state,
                                        const QString& errorType, const QString& message) {
    runtime.LastFailureType = errorType;
    runtime.State = state;
    runtime.LastMessage = message;
    runtime.LastFailureUtc = AttributionTime::utcNow();
}

// Parks a provider without losing what its start had led to. Say it is Ready and consent is
// denied: heldBack keeps Ready and the state becomes Disabled. A second denial finds Disabled,
// which isn't among the states saved here, so Ready survives. Once the gates open,
// InitializeProviderAsync() puts it back without starting the adapter again.
void VelkAttributionManager::holdBack(RuntimeProvider& runtime, ProviderState state, const QString& message) {
    if (runtime.State == ProviderState::Ready || runtime.State == ProviderState::Failed ||
        runtime.State == ProviderState::RetryPending)
        runtime.heldBack = {runtime.State, runtime.LastMessage};
    setState(runtime, state, message);
}

// Not a plain query: a refusal also changes the provider's state through holdBack().
bool VelkAttributionManager::passesConsent(RuntimeProvider& runtime) {
    switch (consentOf(runtime)) {
    case ConsentState::Granted:
        return true;
    case ConsentState::Denied:
        holdBack(runtime, ProviderState::Disabled, "ConsentDenied");
        return false;
    default:
        holdBack(runtime, ProviderState::WaitingForConsent, "ConsentUnknown");
        return false;
    }
}

// The first gate that is closed decides the state shown. The lasting reasons come before consent
// and identity and use setState(), as there is nothing to return to; the passing ones use
// holdBack().
bool VelkAttributionManager::passesGates(RuntimeProvider& runtime) {
    if (!runtime.Config.enabled) {
        setState(runtime, ProviderState::Disabled);
    } else if (shuttingDown) {
        setState(runtime, ProviderState::Disabled, "ShuttingDown");
    } else if (!runtime.Provider) {
        setState(runtime, ProviderState::NotRegistered, "NoAdapter");
    } else if (runtime.ConfigurationFaulted) {
        setState(runtime, ProviderState::Failed, runtime.LastFailureType);
    } else if (passesConsent(runtime)) {
        const auto gate = runtime.as<IProviderInitializationGate>();
        // Runs the adapter's own code, which may throw; InitializeProviderAsync() catches that.
        if (!gate || gate->CanInitialize()) return true;
        holdBack(runtime, ProviderState::WaitingForIdentity, gate->WaitingReason());
    }
    return false;
}

// The source is cancelled by the caller's token, by shutdown through lifetime, or by the time
// limit, whichever comes first. Limits below one second count as one.
host::CancellationSource VelkAttributionManager::limited(const Token& token, int seconds) const {
    host::CancellationSource source{token, lifetime.token()};
    source.cancelAfter(std::chrono::seconds(std::max(1, seconds)));
    return source;
}

QCoro::Task<> VelkAttributionManager::call(std::function<QCoro::Task<>()> action, Token token) {
    // The token goes to the wait as well as to the dispatcher, so the time limit does not rest on
    // the adapter heeding its own token.
    const host::Completion<> done = host::share(dispatcher->InvokeAsync(std::move(action), token));
    co_await done.wait(token);
}

QCoro::Task<AttributionStatusSnapshot>
VelkAttributionManager::InitializeAsync(std::optional<ConsentSettings> initialConsent, Token token) {
    // Keeps the manager alive while this coroutine is suspended. It requires that a shared_ptr
    // owns the manager.
    const auto self = shared_from_this();
    if (!initializationTask) {
        // Only the first call gets to set the consent; later calls wait for the same
        // initialization and their argument has no effect.
        if (initialConsent) consent = *initialConsent;
        initialized = true;
        // Known before the work begins: what a provider calls meanwhile finds it
        const host::Completion<> done;
        initializationTask = done;
        // The core catches what the start throws, so complete() is reached and the other callers
        // don't wait forever.
        co_await InitializeCoreAsync(token);
        done.complete();
    } else {
        const host::Completion<> first = *initializationTask;
        co_await first;
    }
    co_return co_await GetStatusAsync(token);
}

QCoro::Task<> VelkAttributionManager::InitializeCoreAsync(Token token) {
    logger->Info("Initializing with consent (" + consent.ToString() + ").");
    try {
        co_await InitializeEligibleProvidersAsync(token);
        // Set before maintenance, so the system state shows what the providers have reached while
        // that is still running.
        initializationCompleted = true;
        co_await RunMaintenanceAsync(token);
        // Spares building the description when nobody would see it.
        if (logger->IsEnabled(AttributionLogLevel::Info))
            logger->Info("Provider states: " + DescribeProviders());
    } catch (...) {
        if (!shuttingDown) logger->Error("Initialization failed (" + currentErrorType() + ").");
    }
    // Also reached after a failure; otherwise the system state would stay at Initializing.
    initializationCompleted = true;
}

QCoro::Task<> VelkAttributionManager::InitializeEligibleProvidersAsync(Token token) {
    // QCoro tasks begin to run when they are created, so the providers start side by side and a
    // slow one does not hold up the rest.
    std::vector<QCoro::Task<>> starts;
    for (const Runtime& runtime : SnapshotProviders())
        starts.push_back(InitializeProviderAsync(runtime, token));
    co_await host::whenAll(std::move(starts));
}

// Checks the gates, restores what was held back, then starts the provider or joins a start that
// exists. It may be called repeatedly, for instance when consent or identity changes, as a
// provider that is already up is left alone.
QCoro::Task<> VelkAttributionManager::InitializeProviderAsync(Runtime runtime, Token token) {
    const auto self = shared_from_this();
    try {
        if (!passesGates(*runtime)) co_return;
        // exchange() clears heldBack while reading it, so an old state can't be restored a second
        // time.
        if (const auto held = std::exchange(runtime->heldBack, {})) {
            runtime->State = held->State;
            runtime->LastMessage = held->Message;
        }
        if (runtime->State == ProviderState::Ready) co_return;
        // The completion stays in place after a start has ended, successful or not. Another call
        // then returns without a new attempt; for that the member has to be reset first, as
        // RetryProvider() does.
        if (!runtime->InitializationTask) {
            runtime->State = ProviderState::Initializing;
            const host::Completion<> done;
            // Stored before the wait, so that a second caller meanwhile joins this start instead
            // of beginning its own.
            runtime->InitializationTask = done;
            co_await InitializeProviderCoreAsync(runtime, token);
            done.complete();
        } else {
            // A copy, because RetryProvider() may reset the member while this one is waiting.
            const host::Completion<> running = *runtime->InitializationTask;
            co_await running;
        }
    } catch (...) { // from an adapter's own gate
        setFailure(*runtime, ProviderState::RetryPending, currentErrorType(),
                   host::exceptionText(std::current_exception()));
        logger->Error("Provider=" + runtime->name() + " Operation=Initialize Error=" + currentErrorType());
    }
}

// The adapter learns of consent first, then of the user, and only then starts, so that it starts
// with both in place. Consent is checked again after each wait since it may have been withdrawn in
// the meantime. False means that consent is lacking; failures come as exceptions.
QCoro::Task<bool> VelkAttributionManager::startProvider(Runtime runtime, Token token) {
    if (const auto consenting = runtime->as<IConsentProvider>()) {
        // Captures the consent as it is now, so a change during the call does not alter what this
        // call hands over.
        std::function<QCoro::Task<>()> apply = [consenting, settings = consent, token] {
            return consenting->ApplyConsentAsync(settings, token);
        };
        co_await call(std::move(apply), token);
    }
    if (!passesConsent(*runtime)) co_return false;
    const auto identifying = runtime->as<IIdentityProvider>();
    if (identifying && !userId.isEmpty()) {
        std::function<QCoro::Task<>()> identify = [identifying, id = userId, token] {
            return identifying->SetUserIdAsync(id, token);
        };
        co_await call(std::move(identify), token);
    }
    if (!passesConsent(*runtime)) co_return false;
    std::function<QCoro::Task<>()> start = [provider = runtime->Provider, token] {
        return provider->InitializeAsync(token);
    };
    co_await call(std::move(start), token);
    co_return true;
}

// Turns the outcome of a start into a state. A ProviderInitializationException is final and gives
// Failed; a timeout or another exception gives RetryPending.
QCoro::Task<> VelkAttributionManager::InitializeProviderCoreAsync(Runtime runtime, Token token) {
    const host::CancellationSource timeout = limited(token, config->providerInitializationTimeoutSeconds);
    const QString line = "Provider=" + runtime->name() + " Operation=Initialize ";
    // A start beside this one may have done better
    const auto isUp = [&] {
        return runtime->State == ProviderState::Ready ||
               (runtime->heldBack && runtime->heldBack->State == ProviderState::Ready);
    };
    try {
        const bool isStarted = co_await startProvider(runtime, timeout.token());
        if (!isStarted) {
            runtime->InitializationTask.reset(); // it starts when consent comes back
            co_return;
        }
        setState(*runtime, ProviderState::Ready);
        runtime->LastFailureType.clear();
        // Needed because setState() without a message keeps the old one, which may still tell of
        // an earlier failure.
        runtime->LastMessage.clear();
        runtime->LastInitializationUtc = AttributionTime::utcNow();
        runtime->RetryCount = 0;
        logger->Info(line + "Result=Ready");
        // Called for its effect: without consent, the Ready just reached moves into heldBack and
        // can be restored later.
        passesConsent(*runtime); // it may have been withdrawn meanwhile
    } catch (const host::Cancelled&) {
        // Told apart by the flag, since shutdown cancels through the same token. A cancellation by
        // the caller is recorded as Timeout, like a limit that ran out.
        if (shuttingDown)
            setState(*runtime, ProviderState::Disabled, "Shutdown");
        else if (!isUp())
            setFailure(*runtime, ProviderState::RetryPending, "Timeout", {});
    } catch (const ProviderInitializationException& error) {
        if (!isUp())
            setFailure(*runtime, ProviderState::Failed, error.ErrorType, QString::fromUtf8(error.what()));
        logger->Error(line + "Error=" + error.ErrorType);
    } catch (...) {
        if (!isUp())
            setFailure(*runtime, ProviderState::RetryPending, currentErrorType(),
                       host::exceptionText(std::current_exception()));
        logger->Warning(line + "Error=" + currentErrorType());
    }
}

// Begins a new start for a provider that isn't up, then flushes so that waiting events can go out.
// One that is up, even if held back, is not started again.
QCoro::Task<> VelkAttributionManager::RetryProvider(QString providerName, Token token) {
    const auto self = shared_from_this();
    const Runtime runtime = isBlank(providerName) ? nullptr : find(providerName);
    if (!runtime || !runtime->Provider || !runtime->Config.enabled) co_return;
    const bool isUp = runtime->State == ProviderState::Ready ||
                      (runtime->heldBack && runtime->heldBack->State == ProviderState::Ready);
    // Counts only retries out of Failed, not those out of RetryPending; reaching Ready sets the
    // count back to 0.
    if (runtime->State == ProviderState::Failed) ++runtime->RetryCount;
    if (!isUp) {
        // Both have to go: a leftover completion would be joined in place of a new start, and a
        // held back failure would be restored.
        runtime->InitializationTask.reset();
        runtime->heldBack.reset();
        if (!runtime->ConfigurationFaulted) runtime->State = ProviderState::Registered;
    }
    co_await InitializeProviderAsync(runtime, token);
    co_await FlushAsync(token);
}

QCoro::Task<> VelkAttributionManager::ShutdownAsync() {
    // A second call returns at once and does not wait for the first to finish.
    if (shuttingDown) co_return;
    const auto self = shared_from_this();
    // Set before the cancellations, so that a start they interrupt sees it and ends as Disabled
    // and not as a timeout.
    shuttingDown = true;
    logger->Info("Shutting down.");
    wakeup.cancel();
    lifetime.cancel();
    try {
        // A flush ends soon now; afterwards this object writes nothing any more
        const auto held = co_await flushGate.lock();
        // Takes no token: lifetime is cancelled by now, and this last write is meant to go
        // through. A failure is only logged.
        co_await eventStore->CommitAsync();
    } catch (...) {
        logger->Warning("Shutdown commit failed (" + currentErrorType() + ").");
    }
}

QList<ProviderStatusSnapshot> VelkAttributionManager::SnapshotProviderStatus() const {
    QList<ProviderStatusSnapshot> snapshots;
    for (const Runtime& runtime : SnapshotProviders()) {
        QString message = runtime->LastMessage;
        try {
            if (const auto telling = runtime->as<IProviderDiagnostics>())
                if (const QString told = telling->DescribeState(); !told.isNull()) message = told;
        } catch (...) {
            // An adapter that throws here costs only its own message, not the whole status.
            message = currentErrorType();
        }
        if (runtime->Provider && runtime->Provider->IsStandIn())
            message = ("Stand-in: nothing leaves this device. " + message).trimmed();
        snapshots.append({runtime->name(), runtime->State, runtime->Capabilities, runtime->LastFailureType,
                          runtime->LastInitializationUtc, runtime->LastSuccessfulDispatchUtc,
                          runtime->LastFailureUtc, runtime->RetryCount, runtime->PendingDeliveries, message});
    }
    return snapshots;
}

// The order of the checks ranks the states. One provider Ready, one waiting for consent and one
// Failed give PartiallyReady; without the first it is WaitingForConsent, and with just the last it
// is Faulted. Providers that are disabled or waiting for identity add to none of the counts, so if
// there are only those the result is Disabled.
AttributionSystemState
VelkAttributionManager::ComputeSystemState(const QList<ProviderStatusSnapshot>& snapshots) const {
    if (shuttingDown) return AttributionSystemState::ShuttingDown;
    if (!initialized) return AttributionSystemState::Uninitialized;
    if (!initializationCompleted) return AttributionSystemState::Initializing;
    int ready = 0, waiting = 0, faulted = 0;
    for (const ProviderStatusSnapshot& provider : snapshots) {
        ready += provider.State == ProviderState::Ready;
        waiting += provider.State == ProviderState::WaitingForConsent;
        faulted += provider.State == ProviderState::NotRegistered ||
                   provider.State == ProviderState::RetryPending || provider.State == ProviderState::Failed;
    }
    // Has to precede the next check: with no providers, 0 ready out of 0 would pass for Ready.
    if (snapshots.isEmpty()) return AttributionSystemState::Disabled;
    if (ready == snapshots.size()) return AttributionSystemState::Ready;
    if (ready > 0) return AttributionSystemState::PartiallyReady;
    if (waiting > 0) return AttributionSystemState::WaitingForConsent;
    if (faulted > 0) return AttributionSystemState::Faulted;
    return AttributionSystemState::Disabled;
}

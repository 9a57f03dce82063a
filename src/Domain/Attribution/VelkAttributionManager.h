#pragma once

#include "Domain/Attribution/AttributionContracts.h"
#include "Domain/Attribution/AttributionRetryPolicy.h"
#include "Domain/Attribution/IAttributionEventStore.h"
#include "Domain/Attribution/Mappings/AttributionEventMapper.h"
#include "Host/Tasks/AsyncLock.h"
#include "Host/Tasks/Detach.h"

#include <QHash>

#include <vector>

//! The attribution hub: stores what the app tracks and hands each event to the services that the user agreed
//! to, at least once, also after a crash. Nothing that a provider does makes an operation fail.
//!
//! For the main thread, where all of its waits resume; VelkTracker takes calls from anywhere. To be made by
//! std::make_shared.
class VelkAttributionManager : public std::enable_shared_from_this<VelkAttributionManager> {
public:
    using Token = host::CancellationToken;
    using Providers = std::vector<std::shared_ptr<IAttributionProvider>>;

    //! Throws std::invalid_argument without a configuration and for two providers of one name.
    VelkAttributionManager(std::shared_ptr<const AttributionConfig> config,
                           const Providers& registeredProviders,
                           std::shared_ptr<IAttributionEventStore> eventStore = {},
                           std::shared_ptr<IAttributionDispatcher> dispatcher = {},
                           std::shared_ptr<IAttributionLogger> logger = {});

    AttributionSystemState State() const { return ComputeSystemState(SnapshotProviderStatus()); }
    const AttributionDiagnostics& Diagnostics() const { return diagnostics; }
    //! Where an event of this name would go now.
    RoutingDecision DescribeRoute(const QString& eventName) const;
    AttributionProviderSettings GetProviderSettings(const QString& providerName) const;

    //! Starts the providers. Later calls only wait for the first.
    QCoro::Task<AttributionStatusSnapshot> InitializeAsync(std::optional<ConsentSettings> initialConsent = {},
                                                           Token token = {});
    //! Starts a provider again that has failed.
    QCoro::Task<> RetryProvider(QString providerName, Token token = {});
    //! Ends whatever is under way; what is stored waits for the next run.
    QCoro::Task<> ShutdownAsync();

    QCoro::Task<TrackingReceipt> TrackEvent(QString eventName, TrackingMap parameters = {},
                                            QString idempotencyKey = {},
                                            ConsentPurpose purpose = ConsentPurpose::Analytics,
                                            TrackingPriority priority = TrackingPriority::Normal,
                                            Token token = {});
    QCoro::Task<TrackingReceipt> TrackPurchase(PurchaseEvent purchase, Token token = {});
    QCoro::Task<TrackingReceipt> TrackAdRevenue(AdRevenueEvent revenue, Token token = {});
    //! Delivers what is due, for as long as a frame allows; the rest follows by itself.
    QCoro::Task<> FlushAsync(Token token = {});

    //! A blank id clears it.
    QCoro::Task<> SetUserId(QString userId, Token token = {});
    QCoro::Task<> ClearUserId(Token token = {});
    QCoro::Task<> SetConsent(ConsentSettings settings, Token token = {});
    QCoro::Task<std::optional<AttributionData>> GetPrimaryAttributionAsync(Token token = {});
    QCoro::Task<QList<AttributionData>> GetAllAttributionDataAsync(Token token = {});
    //! With the outbox's counts of the last time that they were read.
    AttributionStatusSnapshot GetStatus() const;
    QCoro::Task<AttributionStatusSnapshot> GetStatusAsync(Token token = {});
    //! "AdTrace=Ready | GameAnalytics=RetryPending (Timeout) retries=2 queued=3"
    QString DescribeProviders() const;

private:
    struct RuntimeProvider {
        std::shared_ptr<IAttributionProvider> Provider; //!< null when there is no adapter
        AttributionProviderConfig Config;
        ProviderState State = ProviderState::Registered;
        ProviderCapabilities Capabilities = ProviderCapabilities::None;
        AttributionRetryPolicy RetryPolicy;
        QString LastFailureType, LastMessage;
        std::optional<DateTime> LastInitializationUtc, LastSuccessfulDispatchUtc, LastFailureUtc;
        int RetryCount = 0;
        int PendingDeliveries = 0;
        std::optional<host::Completion<>> InitializationTask; //!< kept after its end
        bool ConfigurationFaulted = false;
        //! What it was when a gate closed; it returns to that when they open.
        struct Held {
            ProviderState State;
            QString Message;
        };
        std::optional<Held> heldBack;

        template <class Contract>
        std::shared_ptr<Contract> as() const {
            return std::dynamic_pointer_cast<Contract>(Provider);
        }
        const QString& name() const { return Config.providerName; }
    };
    using Runtime = std::shared_ptr<RuntimeProvider>;
    using Delivery = ProviderDeliveryRecord;

    // Providers
    Runtime find(const QString& providerName) const;
    std::vector<Runtime> SnapshotProviders() const;
    ConsentState consentOf(const RuntimeProvider& runtime) const {
        return consent.Get(runtime.Config.requiredConsent);
    }
    void addProvider(const AttributionProviderConfig& entry, std::shared_ptr<IAttributionProvider> adapter);
    void setState(RuntimeProvider& runtime, ProviderState state, const QString& message = {});
    void setFailure(RuntimeProvider& runtime, ProviderState state, const QString& errorType,
                    const QString& message);
    void holdBack(RuntimeProvider& runtime, ProviderState state, const QString& message);
    //! Whether consent allows it to run; else it is held back.
    bool passesConsent(RuntimeProvider& runtime);
    bool passesGates(RuntimeProvider& runtime);
    QCoro::Task<> InitializeCoreAsync(Token token);
    QCoro::Task<> InitializeEligibleProvidersAsync(Token token);
    QCoro::Task<> InitializeProviderAsync(Runtime runtime, Token token);
    QCoro::Task<> InitializeProviderCoreAsync(Runtime runtime, Token token);
    //! False when its consent was withdrawn before the last step.
    QCoro::Task<bool> startProvider(Runtime runtime, Token token);
    QList<ProviderStatusSnapshot> SnapshotProviderStatus() const;
    AttributionSystemState ComputeSystemState(const QList<ProviderStatusSnapshot>& snapshots) const;

    //! Calls a provider, and gives up when the token is cancelled whether or not the provider heeds it.
    QCoro::Task<> call(std::function<QCoro::Task<>()> action, Token token);
    template <class T>
    QCoro::Task<T> ask(std::function<QCoro::Task<T>()> action, Token token) {
        const auto answer = std::make_shared<std::optional<T>>();
        std::function<QCoro::Task<>()> work = [answer, action]() -> QCoro::Task<> {
            T value = co_await action();
            answer->emplace(std::move(value));
        };
        co_await call(std::move(work), token);
        co_return std::move(**answer);
    }
    host::CancellationSource limited(const Token& token, int seconds) const;

    // Tracking
    bool isOpen() const { return initialized && !shuttingDown; }
    QCoro::Task<TrackingReceipt> TrackCoreAsync(TrackingEvent event, Token token);
    TrackingEvent CreateEvent(const QString& name, const TrackingParameters& parameters,
                              const QString& idempotencyKey, ConsentPurpose purpose,
                              TrackingPriority priority) const;
    RoutingDecision ResolveTargets(const TrackingEvent& event, bool queueOnly) const;

    // Delivery
    QCoro::Task<> deliver(Token token);
    enum class Turn { Waits, Ended, CanGo };
    //! Whether the delivery can go out now. One that never will is ended.
    Turn judge(const TrackingEvent& event, Delivery& delivery) const;
    QCoro::Task<std::optional<qint64>> dispatch(TrackingEvent event, Delivery delivery, Token token);
    std::optional<qint64> settle(RuntimeProvider& runtime, const TrackingEvent& event, Delivery& delivery,
                                 const ProviderDispatchResult& result);
    QCoro::Task<> persist(QString eventId, Delivery delivery, Token token);
    QCoro::Task<ProviderDispatchResult>
    DispatchToProviderAsync(std::shared_ptr<IAttributionProvider> provider, TrackingEvent event, Token token);
    void ScheduleWakeup(std::chrono::milliseconds delay);
    void scheduleMaintenance();
    static QCoro::Task<> WakeupAsync(std::weak_ptr<VelkAttributionManager> self,
                                     std::chrono::milliseconds delay, Token token);
    QCoro::Task<> RunMaintenanceAsync(Token token);

    QCoro::Task<std::optional<AttributionData>> attributionOf(Runtime runtime, Token token);

    const std::shared_ptr<const AttributionConfig> config;
    std::shared_ptr<IAttributionEventStore> eventStore;
    std::shared_ptr<IAttributionDispatcher> dispatcher;
    std::shared_ptr<IAttributionLogger> logger;
    AttributionRouter router;
    AttributionRetryPolicy retryPolicy;
    AttributionDiagnostics diagnostics;
    std::vector<Runtime> providers; //!< in the configuration's order
    host::AsyncLock flushGate;
    host::CancellationSource lifetime;
    host::CancellationSource wakeup;
    ConsentSettings consent;
    QString userId;
    std::optional<host::Completion<>> initializationTask;
    bool initialized = false;
    bool initializationCompleted = false;
    bool shuttingDown = false;
    int lastKnownPendingCount = 0;
    int lastKnownStoredCount = 0;
    qint64 lastPruneUnixMilliseconds = 0;
};

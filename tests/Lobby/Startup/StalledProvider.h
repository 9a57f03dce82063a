#pragma once

#include "Domain/Attribution/VelkTracker.h"
#include "Host/Tasks/Detach.h"

//! A marketing service that never answers.
class StalledProvider final : public IAttributionProvider, public ITrackingProvider {
public:
    QString Name() const override { return "stalled"; }
    QCoro::Task<> InitializeAsync(host::CancellationToken) override { co_return; }
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent, host::CancellationToken) override {
        isCalled = true;
        co_await host::Completion<>();
        co_return ProviderDispatchResult::Accepted();
    }
    bool isCalled = false;
};

//! Makes it the only one, and tracks an event.
inline std::shared_ptr<StalledProvider> trackToStalledProvider() {
    const auto stalled = std::make_shared<StalledProvider>();
    const auto config = AttributionConfig::CreateRuntimeDefault();
    config->providers = {{.providerName = "stalled"}};
    host::detach([](auto settings, auto provider) -> QCoro::Task<> {
        co_await VelkTracker::ShutdownAsync();
        const VelkAttributionManager::Providers providers{provider};
        co_await VelkTracker::InitializeAsync(settings, providers, VelkAttributionConsentGate::AllGranted());
        co_await VelkTracker::TrackEvent("last words", TrackingMap());
    }(config, stalled));
    return stalled;
}

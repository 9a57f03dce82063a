/*
 * Feeds the developer page with the hub's state and passes its actions on to VelkTracker. onShown
 * starts a routine that calls refresh about every second; refresh stores a status snapshot, from
 * which the getters build texts and maps when the page reads them. track and route put their
 * result into the answer text, which has a signal of its own.
 */
#include "Domain/Attribution/Developer/AttributionBench.h"

#include "Domain/Attribution/VelkTracker.h"
#include "Host/Scene/Ref.h"

// purposes() casts 0 to 3 to ConsentPurpose, so this has to grow with the enum.
static constexpr int PurposeCount = 4;

void AttributionBench::onShown() {
    startRoutine([this]() -> host::Routine {
        for (;;) {
            // Detached, so that a slow answer doesn't hold up the next round.
            host::detach(refresh(), "attribution page");
            co_await host::realSeconds(1);
        }
    });
}

static QString lastEvents() {
    QStringList lines;
    for (const AttributionDiagnosticEntry& entry : VelkTracker::GetRecentDiagnostics().mid(0, 5))
        lines += entry.EventName + " -> " + entry.Targets.join(", ");
    return lines.join('\n');
}

QCoro::Task<> AttributionBench::refresh() {
    const host::Ref<AttributionBench> self(this);
    const AttributionStatusSnapshot status = co_await VelkTracker::GetStatusAsync();
    // The component may have gone during the wait; its members are touched only after this check.
    if (!self.get()) co_return;
    m_status = status;
    m_recent = lastEvents();
    emit changed();
}

QString AttributionBench::queue() const {
    return QString("%1 pending, %2 failed, %3 of %4 stored")
        .arg(m_status.PendingEventCount)
        .arg(m_status.FailedEventCount)
        .arg(m_status.StoredRecordCount)
        .arg(m_status.QueueCapacity);
}

QVariantList AttributionBench::providers() const {
    QVariantList all;
    for (const ProviderStatusSnapshot& provider : m_status.Providers) {
        QString detail = provider.LastMessage;
        // A type "Timeout" with an empty message gives "Timeout " here; trimmed() below removes
        // the space.
        if (!provider.LastFailureType.isEmpty()) detail.prepend(provider.LastFailureType + ' ');
        all += QVariantMap{{"name", provider.Name},
                           {"state", nameOf(provider.State)},
                           {"queued", provider.PendingDeliveries},
                           {"detail", detail.trimmed()}};
    }
    return all;
}

QVariantList AttributionBench::purposes() const {
    QVariantList all;
    for (int i = 0; i < PurposeCount; ++i) {
        const ConsentState state = m_status.Consent.Get(ConsentPurpose(i));
        all += QVariantMap{{"name", nameOf(ConsentPurpose(i))},
                           {"granted", state == ConsentState::Granted},
                           {"known", state != ConsentState::Unknown}};
    }
    return all;
}

void AttributionBench::say(const QString& text) {
    m_answer = text;
    emit answered();
}

void AttributionBench::setGranted(int purpose, bool granted) {
    // SetConsent takes all purposes at once, so the others are carried over from the last status.
    // The copy in m_status changes first to let the page show the choice at once; the next refresh
    // replaces it with what the hub reports.
    ConsentSettings next = m_status.Consent;
    next.Set(ConsentPurpose(purpose), granted ? ConsentState::Granted : ConsentState::Denied);
    m_status.Consent = next;
    emit changed();
    host::detach(VelkTracker::SetConsent(next), "attribution consent");
}

void AttributionBench::track(const QString& eventName) {
    host::detach([](host::Ref<AttributionBench> self, QString name) -> QCoro::Task<> {
        const TrackingReceipt receipt = co_await VelkTracker::TrackEvent(name, TrackingMap());
        if (self.get()) self->say(receipt.ToString());
    }(this, eventName));
}

void AttributionBench::route(const QString& eventName) {
    const RoutingDecision decision = VelkTracker::DescribeRoute(eventName);
    QStringList excluded;
    for (const RoutingExclusion& exclusion : decision.Excluded)
        excluded += exclusion.ToString();
    // With one target and one exclusion the text is like "adtrace | excluded: gameanalytics:"
    // followed by the reason's name.
    say((decision.SelectedProviders.isEmpty() ? "(no target)" : decision.SelectedProviders.join(", ")) +
        (excluded.isEmpty() ? QString() : " | excluded: " + excluded.join(", ")));
}

void AttributionBench::retry(const QString& provider) {
    host::detach(VelkTracker::RetryProvider(provider), "attribution retry");
}

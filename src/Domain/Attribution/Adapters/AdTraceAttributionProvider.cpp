/*
 * Connects the attribution hub to the AdTrace SDK. The settings are read once in the constructor;
 * InitializeAsync then finds or makes the scene object that the SDK reports through, passes
 * consent and starts the SDK. Until then events are turned away as retryable, while consent and
 * user id are just kept for the start. Afterwards events are checked, given their panel token and
 * handed over, and the server's answers come back later through callbacks. Those fill the
 * counters, times and cached attribution that DescribeState and GetAttributionAsync read.
 */
#include "Domain/Attribution/Adapters/AdTraceAttributionProvider.h"

#include "Host/Scene/Scenes.h"

static QString nameOf(AdTraceEnvironment environment) {
    return environment == AdTraceEnvironment::Production ? "Production" : "Sandbox";
}
static QString nameOf(bool value) { return value ? "True" : "False"; }
static QString orUnknown(const QString& text) { return text.isEmpty() ? "unknown" : text; }

// Members are initialised in the order of their declaration, and parseLogLevel uses settings and
// logger, so those two must be declared ahead of logLevel. A missing logger is replaced by the
// null one, which lets the rest log without a check. Any environment text without "production" in
// it, an empty one included, means Sandbox.
AdTraceAttributionProvider::AdTraceAttributionProvider(AttributionProviderSettings chosen,
                                                       std::shared_ptr<IAttributionLogger> log)
    : settings(std::move(chosen)), logger(log ? std::move(log) : NullAttributionLogger::Instance()),
      mapper("AdTrace", settings.EventMappings()), appToken(settings.Get("adtraceAppToken")),
      environment(settings.Get("adtraceEnvironment").contains("production", Qt::CaseInsensitive)
                      ? AdTraceEnvironment::Production
                      : AdTraceEnvironment::Sandbox),
      logLevel(parseLogLevel()), requireUserId(settings.GetBool("adtraceRequireUserId", false)),
      sendValueParameters(settings.GetBool("adtraceSendValueParameters", false)),
      disableSdkWhenDenied(settings.GetBool("adtraceDisableSdkOnDenied", true)),
      adRevenueSource(settings.Get("adtraceAdRevenueSource").isEmpty()
                          ? DefaultAdRevenueSource
                          : settings.Get("adtraceAdRevenueSource")),
      maximumParameterValueLength(settings.GetInt("adtraceMaximumParameterLength", 512)) {}

// Takes a name or a number. Without the setting the level follows the hub's logger: Verbose if
// that logs debug lines, otherwise Info.
AdTraceLogLevel AdTraceAttributionProvider::parseLogLevel() const {
    const QString written = settings.Get("adtraceLogLevel");
    if (written.isEmpty())
        return logger->IsEnabled(AttributionLogLevel::Debug) ? AdTraceLogLevel::Verbose
                                                             : AdTraceLogLevel::Info;
    static const QStringList names = {"verbose", "debug", "info", "warn", "error", "assert", "suppress"};
    // The position in the list plus one is the SDK's number: "warn" stands at index 3 and gives 4,
    // the same as a written "4". Other text becomes 0 through toInt and, like 8, falls outside 1
    // to 7, which leads to the warning and Info.
    const int number =
        names.contains(written.toLower()) ? int(names.indexOf(written.toLower())) + 1 : written.toInt();
    if (number >= 1 && number <= names.size()) return AdTraceLogLevel(number);
    logger->Warning("Provider=AdTrace adtraceLogLevel '" + written + "' is not a known level; using Info.");
    return AdTraceLogLevel::Info;
}

// An empty text means that nothing holds the start back.
QString AdTraceAttributionProvider::WaitingReason() const {
    return CanInitialize()
               ? QString()
               : "AdTrace is configured with adtraceRequireUserId; call VelkTracker.SetUserId before "
                 "it can start.";
}

QString AdTraceAttributionProvider::BridgeObjectName() const {
    return bridge.get() ? bridge->objectName() : QString();
}

// Does nothing when a bridge is already held or no scenes exist; in the latter case the name given
// to the SDK stays empty.
void AdTraceAttributionProvider::findBridge() {
    auto* scenes = host::Scenes::instance();
    if (bridge.get() || !scenes) return;
    auto* component = scenes->find<AdTraceComponent>(true);
    // An existing component is preferred to a second one. Its object is then held as the bridge,
    // but its name and its place in the scene are left as they are.
    if (component) {
        bridge = component->object();
        logger->Warning(
            "Provider=AdTrace Operation=Initialize Result=ReusedSceneComponent(" + bridge->objectName() +
            "): the hub reuses an AdTrace component that already exists. Ensure its 'Start Manually' "
            "option is enabled so no session starts before consent; the hub cannot retract an earlier "
            "start.");
    } else {
        // Hung under the persistent root and marked to survive, because callbacks can arrive after
        // the scene of the start has been replaced.
        bridge = new host::SceneObject(scenes->persistentRoot());
        bridge->setObjectName(DefaultBridgeName);
        bridge->survivesSceneLoads = true;
        component = bridge->add<AdTraceComponent>();
    }
    // Applies to a found component as well as to a new one: the start has to come from
    // InitializeAsync, after consent has been passed.
    component->startManually = true;
}

AdTraceConfig AdTraceAttributionProvider::buildConfig() {
    // Must come first, since the scene name in the config is read from the bridge. The user id is
    // also taken here, which is why it cannot be changed after the start.
    findBridge();
    AdTraceConfig config{.appToken = appToken,
                         .environment = environment,
                         .allowSuppressLogLevel = logLevel == AdTraceLogLevel::Suppress,
                         .logLevel = logLevel,
                         .eventBuffering = settings.GetBool("adtraceEventBuffering", false),
                         .sendInBackground = settings.GetBool("adtraceSendInBackground", false),
                         .launchDeferredDeeplink = settings.GetBool("adtraceLaunchDeferredDeeplink", true),
                         .externalDeviceId = externalDeviceId,
                         .sceneName = BridgeObjectName()};
    // The SDK may outlive this object
    const auto calls = [self = weak_from_this()](auto handle) {
        // Each callback holds a weak reference and locks it for the length of the call, so the
        // provider cannot go away halfway through. Once it is gone, reports are dropped. This
        // needs the provider to be owned by a shared_ptr; otherwise the reference is empty from
        // the beginning.
        return [self, handle](const auto& report) {
            if (const auto provider = self.lock()) handle(*provider, report);
        };
    };
    using Self = AdTraceAttributionProvider;
    // With this off, attribution can still be had by asking: GetAttributionAsync queries the SDK
    // while its cache is empty.
    if (settings.GetBool("adtraceAttributionCallback", true))
        config.attributionChanged = calls([](Self& self, const auto& data) { self.onAttribution(data); });
    if (settings.GetBool("adtraceEventCallbacks", true)) {
        config.eventSuccess = calls([](Self& self, const auto& report) { self.onEvent(report, true); });
        config.eventFailure = calls([](Self& self, const auto& report) { self.onEvent(report, false); });
    }
    // Without these callbacks nothing sets the session fields, so DescribeState goes on saying
    // "pending" even when sessions succeed.
    if (settings.GetBool("adtraceSessionCallbacks", true)) {
        config.sessionSuccess = calls([](Self& self, const auto& report) { self.onSession(report, true); });
        config.sessionFailure = calls([](Self& self, const auto& report) { self.onSession(report, false); });
    }
    config.deferredDeeplink = calls([](Self& self, const auto& link) { self.onDeeplink(link); });
    return config;
}

// May be called again: after a start it just passes on consent that has changed. The token is
// checked first, so a missing one throws before a bridge is made.
QCoro::Task<> AdTraceAttributionProvider::InitializeAsync(Token token) {
    token.throwIfCancelled();
    if (appToken.isEmpty())
        throw ProviderInitializationException(
            "MissingAppToken",
            "AdTrace requires the 'adtraceAppToken' provider setting (the panel app token).");
    if (started) {
        passConsent();
        co_return;
    }
    const AdTraceConfig config = buildConfig();
    // Not a reason to stop, because ad revenue and attribution do without the event mappings.
    if (settings.EventMappings().isEmpty())
        logger->Warning(
            "Provider=AdTrace is enabled without any eventMappings entry. Attribution and ad revenue "
            "still work, but every custom event will be reported Unsupported until internal events are "
            "mapped to AdTrace panel tokens.");
    // Goes before Start so that the SDK has the consent when its first session begins. As
    // `started` is still false, passConsent leaves out the enabling or disabling.
    passConsent();
    AdTraceSdk::current().Start(config);
    // Set after Start has returned. If that throws, the provider still counts as not started and a
    // later call tries again.
    started = true;
    // Before the start there was nothing to switch off
    if (disableSdkWhenDenied && AdTraceEventMapping::PlanConsent(consent).disableSdk)
        AdTraceSdk::current().SetEnabled(false);
    // Tells whether a device id was set, but not the id itself.
    logger->Info("Provider=AdTrace Operation=Initialize Result=Started Environment=" + nameOf(environment) +
                 " Bridge=" + (bridge.get() ? BridgeObjectName() : "existing") +
                 " ExternalDeviceId=" + (config.externalDeviceId.isEmpty() ? "none" : "set"));
}

QCoro::Task<> AdTraceAttributionProvider::ApplyConsentAsync(ConsentSettings newConsent, Token token) {
    token.throwIfCancelled();
    // Kept even before the start, when nothing is passed on; InitializeAsync picks it up from
    // here.
    consent = newConsent;
    if (started) passConsent();
    co_return;
}

// Skips the SDK when the consent is the one last applied. That is also why InitializeAsync has to
// switch the SDK off by itself: its call before the start has already recorded the consent, so a
// second one would return here.
void AdTraceAttributionProvider::passConsent() {
    if (appliedConsent == consent) return;
    const AdTraceConsentPlan plan = AdTraceEventMapping::PlanConsent(consent);
    AdTraceSdk& sdk = AdTraceSdk::current();
    sdk.SetMeasurementConsent(plan.measurementConsent);
    // Without a value in the plan, the SDK's sharing setting is not touched.
    if (plan.thirdPartySharing) sdk.SetThirdPartySharing(*plan.thirdPartySharing);
    // Works both ways: consent given after a refusal enables the SDK again. With
    // disableSdkWhenDenied off, the SDK is left running and only told of the consent.
    if (disableSdkWhenDenied && started) sdk.SetEnabled(!plan.disableSdk);
    // Recorded last, so that an exception from one of the calls above leaves the consent unapplied
    // and the next call repeats it.
    appliedConsent = consent;
}

// The id is taken by value because a coroutine can outlive the caller's argument. A blank id
// counts as a wish to clear.
QCoro::Task<> AdTraceAttributionProvider::SetUserIdAsync(QString userId, Token token) {
    token.throwIfCancelled();
    const QString id = userId.trimmed();
    if (id.isEmpty()) {
        co_await ClearUserIdAsync(token);
        co_return;
    }
    // Giving the id that is already held is accepted at any time; a different one is refused after
    // the start, and externalDeviceId keeps its value.
    if (started && id != externalDeviceId)
        throw NotSupportedException(
            "AdTrace sets its external device id at SDK start; switching accounts needs an "
            "SDK restart policy that the hub does not fake. The previous id stays active "
            "for this session.");
    externalDeviceId = id;
}

QCoro::Task<> AdTraceAttributionProvider::ClearUserIdAsync(Token token) {
    token.throwIfCancelled();
    // The provider's own copy is dropped in either case. If the SDK was started with it, the
    // exception tells the caller that the SDK still has it; without a held id, or before the
    // start, the call just returns.
    const bool held = !std::exchange(externalDeviceId, {}).isEmpty();
    if (started && held)
        throw NotSupportedException(
            "AdTrace has no API to clear the external device id after start; restart the "
            "app (or the SDK) to drop it. The hub reports this instead of pretending the id "
            "was cleared.");
    co_return;
}

// The common path of events and purchases. The result tells the hub what to do: Retryable before
// the start, Permanent for data that another try would not mend, Unsupported for events without a
// mapping.
ProviderDispatchResult AdTraceAttributionProvider::track(const TrackingEvent& event, bool isPurchase) {
    if (!started) return ProviderDispatchResult::Retryable("NotStarted");
    QString problem;
    const auto eventToken = AdTraceEventMapping::TryGetEventToken(mapper, event.eventName, problem);
    // Both cases lack a token and are told apart by how the problem text begins, so a change to
    // InvalidTokenStart or to that wording changes the result given here.
    if (!eventToken)
        return problem.startsWith(AdTraceEventMapping::InvalidTokenStart)
                   ? ProviderDispatchResult::Permanent("InvalidEventToken", problem)
                   : ProviderDispatchResult::Unsupported(problem);
    // The event id travels along as the callback id, which lets onEvent name the event when the
    // server answers.
    AdTraceEvent sent{.token = *eventToken, .callbackId = event.eventId};
    if (isPurchase) {
        const Decimal amount = event.Amount();
        // Zero passes, so a free purchase is still reported; a negative amount is refused before
        // anything is sent.
        if (amount < Decimal(0))
            return ProviderDispatchResult::Permanent("InvalidRevenue",
                                                     "Purchase revenue is not a finite non-negative number.");
        sent.revenue = amount.toDouble();
        sent.currency = event.currency.isEmpty() ? "USD" : event.currency;
        sent.transactionId = event.transactionId;
    }
    const auto parameters = AdTraceEventMapping::BuildEventParameters(
        event, mapper, maximumParameterValueLength, sendValueParameters);
    sent.callbackParameters = parameters.callback;
    sent.valueParameters = parameters.value;
    AdTraceSdk::current().TrackEvent(sent);
    // Asked first so that the text is not put together when debug lines are off.
    if (logger->IsEnabled(AttributionLogLevel::Debug))
        logger->Debug("Provider=AdTrace EventId=" + event.eventId + " Operation=trackEvent Token=" +
                      *eventToken + " Parameters=" + QString::number(parameters.callback.size()));
    // Means that the SDK has taken the event, not that the server has. The server's verdict comes
    // later in onEvent and does not change this result.
    return ProviderDispatchResult::Accepted();
}

QCoro::Task<ProviderDispatchResult> AdTraceAttributionProvider::TrackEventAsync(TrackingEvent event,
                                                                                Token token) {
    token.throwIfCancelled();
    co_return track(event, false);
}

QCoro::Task<ProviderDispatchResult> AdTraceAttributionProvider::TrackPurchaseAsync(TrackingEvent event,
                                                                                   Token token) {
    token.throwIfCancelled();
    co_return track(event, true);
}

// Needs no panel token, as the SDK files ad revenue under its source. The order of checks matters
// for the result: before the start even an event of the wrong kind is Retryable.
QCoro::Task<ProviderDispatchResult> AdTraceAttributionProvider::TrackAdRevenueAsync(TrackingEvent event,
                                                                                    Token token) {
    token.throwIfCancelled();
    if (!started) co_return ProviderDispatchResult::Retryable("NotStarted");
    if (event.kind != TrackingEventKind::AdRevenue)
        co_return ProviderDispatchResult::Unsupported("Expected an ad revenue event.");
    const Decimal amount = event.Amount();
    if (amount < Decimal(0))
        co_return ProviderDispatchResult::Permanent("InvalidRevenue",
                                                    "Ad revenue is not a finite non-negative number.");
    AdTraceAdRevenue sent{.source = adRevenueSource,
                          .revenue = amount.toDouble(),
                          .currency = event.currency.isEmpty() ? "USD" : event.currency,
                          .adNetwork = event.adNetwork,
                          .adUnit = event.adUnit,
                          .placement = event.placement};
    // Format and precision are left out when empty, so no blank parameters are sent.
    if (!event.adFormat.isEmpty()) sent.callbackParameters["ad_format"] = event.adFormat;
    if (!event.precision.isEmpty()) sent.callbackParameters["precision"] = event.precision;
    AdTraceSdk::current().TrackAdRevenue(sent);
    if (logger->IsEnabled(AttributionLogLevel::Debug))
        logger->Debug("Provider=AdTrace EventId=" + event.eventId + " Operation=trackAdRevenue Source=" +
                      adRevenueSource + " Network=" + orUnknown(event.adNetwork));
    co_return ProviderDispatchResult::Accepted();
}

QCoro::Task<std::optional<AttributionData>> AdTraceAttributionProvider::GetAttributionAsync(Token token) {
    token.throwIfCancelled();
    // Asks the SDK just while nothing is cached. If it has nothing yet, the cache stays empty and
    // the next call asks again; later changes come in through onAttribution.
    if (!cachedAttribution && started)
        if (const auto current = AdTraceSdk::current().GetAttribution())
            cachedAttribution = convert(*current);
    co_return cachedAttribution;
}

// Gives nothing when the mapping finds no usable data in the snapshot, so callers have to check.
// Used for both the queried and the reported attribution.
std::optional<AttributionData>
AdTraceAttributionProvider::convert(const AdTraceAttributionSnapshot& snapshot) const {
    auto data = AdTraceEventMapping::ToAttributionData(snapshot, "AdTrace", AttributionTime::utcNow());
    if (data && data->adid.isEmpty()) {
        // The id is an extra: if fetching it throws, the error type is logged, adid stays empty
        // and the remaining data is still returned.
        try {
            data->adid = AdTraceSdk::current().GetAdid();
        } catch (...) {
            logger->Debug("Provider=AdTrace Operation=getAdid Error=" + currentErrorType());
        }
    }
    return data;
}

void AdTraceAttributionProvider::onAttribution(const AdTraceAttributionSnapshot& snapshot) {
    const auto data = convert(snapshot);
    // An unusable snapshot must not wipe what is cached, so it is dropped before the cache and the
    // counter are touched.
    if (!data) return;
    cachedAttribution = data;
    ++attributionUpdates;
    logger->Info("Provider=AdTrace Operation=Attribution network=" + orUnknown(data->network) +
                 " campaign=" + orUnknown(data->campaign) + " hasAdid=" + nameOf(!data->adid.isEmpty()));
}

// Receives the server's answer to an event that track has reported as accepted. Nothing is sent
// again from here; willRetry is just recorded.
void AdTraceAttributionProvider::onEvent(const AdTraceReport& report, bool succeeded) {
    const QString line =
        "Provider=AdTrace EventId=" + orUnknown(report.callbackId) + " Operation=trackEvent Result=";
    if (succeeded) {
        ++eventAcknowledgements;
        lastEventAcknowledgementUtc = AttributionTime::utcNow();
        lastAcknowledgedToken = report.eventToken;
        logger->Debug(line + "ServerAcknowledged Token=" + orUnknown(report.eventToken));
        return;
    }
    ++eventFailures;
    lastEventFailureUtc = AttributionTime::utcNow();
    // Stays until the next failure. A success in between does not reset it, so DescribeState can
    // show lastWillRetry=true next to newer acknowledgements.
    lastFailureWillRetry = report.willRetry;
    logger->Warning(line + "ServerRejected Token=" + orUnknown(report.eventToken) + " WillRetry=" +
                    nameOf(report.willRetry) + " HasMessage=" + nameOf(!report.message.isEmpty()));
}

void AdTraceAttributionProvider::onSession(const AdTraceReport& report, bool succeeded) {
    // Set for both outcomes, so lastSessionUtc is the time of the last answer and not of the last
    // success.
    lastSessionUtc = AttributionTime::utcNow();
    if (succeeded) {
        // Not taken back by a later failure: the state stays "ack" while sessionFailures goes on
        // counting.
        sessionEstablished = true;
        ++sessionSuccesses;
        logger->Debug("Provider=AdTrace Operation=Session Result=Acknowledged");
        return;
    }
    ++sessionFailures;
    logger->Warning("Provider=AdTrace Operation=Session Result=Failed WillRetry=" + nameOf(report.willRetry) +
                    " HasMessage=" + nameOf(!report.message.isEmpty()));
}

void AdTraceAttributionProvider::onDeeplink(const QString& link) {
    // Just the result of DeferredDeeplinkHost is stored and logged, not the link itself.
    lastDeeplinkHost = AdTraceEventMapping::DeferredDeeplinkHost(link);
    logger->Info("Provider=AdTrace Operation=DeferredDeeplink Host=" +
                 (lastDeeplinkHost.isEmpty() ? "none" : lastDeeplinkHost));
}

// One line of key=value pairs for diagnosis. An acknowledged session outranks failures: two
// failures and no success read "failed", and one success after them turns this into "ack".
QString AdTraceAttributionProvider::DescribeState() const {
    const auto count = [](int number) { return QString::number(number); };
    QString text = "env=" + nameOf(environment) + " started=" + nameOf(started) + " session=" +
                   (sessionEstablished    ? "ack"
                    : sessionFailures > 0 ? "failed"
                                          : "pending") +
                   " eventAcks=" + count(eventAcknowledgements) + " eventFailures=" + count(eventFailures) +
                   " attributionUpdates=" + count(attributionUpdates) +
                   " hasAdid=" + nameOf(cachedAttribution && !cachedAttribution->adid.isEmpty());
    if (lastFailureWillRetry) text += " lastWillRetry=true";
    if (!lastAcknowledgedToken.isEmpty()) text += " lastAckToken=" + lastAcknowledgedToken;
    // A time that was not set is left out entirely, so a missing lastAckUtc means that no
    // acknowledgement has been recorded. The day is not shown, just the time in UTC.
    const auto addTime = [&](const char* name, const std::optional<DateTime>& time) {
        if (time) text += name + time->time().toString("HH:mm:ss");
    };
    addTime(" lastAckUtc=", lastEventAcknowledgementUtc);
    addTime(" lastFailureUtc=", lastEventFailureUtc);
    addTime(" lastSessionUtc=", lastSessionUtc);
    text += " sessionAcks=" + count(sessionSuccesses);
    if (!lastDeeplinkHost.isEmpty()) text += " deeplinkHost=" + lastDeeplinkHost;
    return text;
}

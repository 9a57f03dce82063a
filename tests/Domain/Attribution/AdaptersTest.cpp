#include "Domain/Attribution/Adapters/AdTraceAttributionProvider.h"
#include "Domain/Attribution/Adapters/GameAnalyticsProvider.h"
#include "Domain/Attribution/Bootstrap/AttributionProviderCatalog.h"
#include "Domain/Attribution/HubFixture.h"
#include "Domain/Attribution/Mappings/ServiceMappings.h"

#include "Analytics/GameAnalyticsSdk.h"

class AdaptersTest : public testing::Test {
protected:
    AdaptersTest() {
        AdTraceSdk::use(adTrace);
        GameAnalyticsSdk::use(analytics);
    }
    ~AdaptersTest() override {
        AdTraceSdk::use({});
        GameAnalyticsSdk::use(std::make_shared<RecordingGameAnalytics>());
    }
    static TrackingEvent event(const QString& name, const char* amount = "0",
                               const QString& currency = "IRR") {
        TrackingEvent made;
        made.eventName = name;
        made.amountInvariant = amount;
        made.currency = currency;
        made.productId = "gems";
        made.parameters = TrackingParameters().Add("revenue", 3.5).Add("level", 7).Snapshot();
        return made;
    }

    SteppedHours time;
    std::shared_ptr<RecordingAdTrace> adTrace = std::make_shared<RecordingAdTrace>();
    std::shared_ptr<RecordingGameAnalytics> analytics = std::make_shared<RecordingGameAnalytics>();
};

TEST_F(AdaptersTest, AdTraceFollowsConsentAndSendsMappedEventsOnly) {
    const AttributionProviderConfig config{.eventMappings = {{"login", "tok1"}, {"bad", "a_b"}},
                                           .settings = {{" AdTraceAppToken ", " app "}}};
    const auto provider = std::make_shared<AdTraceAttributionProvider>(AttributionProviderSettings(config));
    EXPECT_EQ(time.await(provider->TrackEventAsync(event("login"), {})).ErrorType, "NotStarted");
    time.await(provider->SetUserIdAsync(" 5 ", {}));
    ConsentSettings consent{.analytics = ConsentState::Granted, .attribution = ConsentState::Denied};
    time.await(provider->ApplyConsentAsync(consent, {}));
    time.await(provider->InitializeAsync({}));
    time.await(provider->ApplyConsentAsync(consent, {}));
    EXPECT_EQ(adTrace->calls, (QStringList{"measurement=true", "start", "enabled=false"}));
    EXPECT_EQ(adTrace->started->externalDeviceId, "5");
    adTrace->calls.clear();
    consent.attribution = ConsentState::Granted;
    time.await(provider->ApplyConsentAsync(consent, {}));
    EXPECT_EQ(adTrace->calls, (QStringList{"measurement=true", "enabled=true"}));

    EXPECT_TRUE(time.await(provider->TrackPurchaseAsync(event("login", "12.50", ""), {})).IsAccepted());
    EXPECT_EQ(adTrace->events[0].currency, "USD");
    EXPECT_EQ(adTrace->events[0].callbackParameters, (QMap<QString, QString>{{"level", "7"}}));
    EXPECT_EQ(time.await(provider->TrackEventAsync(event("bad"), {})).ErrorType, "InvalidEventToken");
    EXPECT_EQ(time.await(provider->TrackEventAsync(event("new"), {})).Kind, ProviderResultKind::Unsupported);
    adTrace->started->eventFailure({.callbackId = "id", .willRetry = true});
    EXPECT_TRUE(provider->DescribeState().contains("eventFailures=1"));
}

TEST_F(AdaptersTest, CostsAndLinksAreWrittenAsTheyAreRead) {
    const std::pair<double, const char*> costs[] = {
        {1000000, "1000000"}, {0, "0"}, {0.0001, "0.0001"}, {0.00001, "1E-05"}, {1e15, "1E+15"}};
    for (const auto& [cost, text] : costs)
        EXPECT_EQ(AdTraceEventMapping::BuildRawJson({.costAmount = cost}).toStdString(),
                  std::string(R"({"costAmount":")") + text + "\"}");
    EXPECT_EQ(AdTraceEventMapping::DeferredDeeplinkHost("velk://shop/gold pack?from=a b"), "shop");
    EXPECT_EQ(AdTraceEventMapping::DeferredDeeplinkHost("gold pack"), "unparsed");
}

TEST_F(AdaptersTest, TheStatusCallsStandInsWhatTheyAre) {
    const auto config = AttributionConfig::CreateRuntimeDefault();
    config->providers = {
        {.providerName = "AdTrace"}, {.providerName = "GameAnalytics"}, {.providerName = "z"}};
    auto providers = AttributionProviderCatalog::Create(*config, NullAttributionLogger::Instance());
    providers.push_back(std::make_shared<MockAttributionProvider>("z"));
    const VelkAttributionManager hub(config, providers, std::make_shared<InMemoryAttributionEventStore>());
    for (const ProviderStatusSnapshot& provider : hub.GetStatus().Providers)
        EXPECT_EQ(provider.LastMessage.contains("Stand-in"), provider.Name != "z")
            << qPrintable(provider.Name);
}

TEST_F(AdaptersTest, PurchasesReachGameAnalyticsInHundredths) {
    GameAnalyticsProvider provider;
    EXPECT_FALSE(provider.CanInitialize());
    EXPECT_EQ(time.await(provider.TrackPurchaseAsync(event("p"), {})).ErrorType, "NotInitialized");
    analytics->Initialize();
    const struct {
        const char* amount;
        const char* sent;
    } rows[] = {{"0.995", "100"},
                {"-0.005", "-1"},
                {"12.50", "1250"},
                {"21474836.47", "2147483647"},
                {"21474836.48", nullptr}};
    for (const auto& row : rows) {
        analytics->purchases.clear();
        const auto result = time.await(provider.TrackPurchaseAsync(event("p", row.amount), {}));
        EXPECT_EQ(result.IsAccepted(), row.sent != nullptr) << row.amount;
        const QStringList sent =
            row.sent ? QStringList(QString("IRR %1 purchase gems Velk").arg(row.sent)) : QStringList();
        EXPECT_EQ(analytics->purchases, sent);
    }
}

TEST_F(AdaptersTest, RoutesChooseProvidersByPriority) {
    const auto config = AttributionConfig::CreateRuntimeDefault();
    const QList<AttributionProviderConfig> providers = {{.providerName = "low"},
                                                        {.providerName = "high", .priority = 5},
                                                        {.providerName = "off", .enabled = false}};
    config->eventRoutes = {{.eventPattern = "buy_*",
                            .matchType = EventRouteMatchType::Wildcard,
                            .providerNames = {"low", "HIGH", "off", "new"}}};
    const AttributionRouter router(config);
    const RoutingDecision bought = router.Resolve("buy_gem", providers);
    EXPECT_EQ(bought.SelectedProviders, (QStringList{"high", "low"}));
    EXPECT_EQ(router.ResolveProviders("buy_gem", providers), (QStringList{"high", "low"}));
    ASSERT_EQ(bought.Excluded.size(), 2);
    EXPECT_EQ(bought.Excluded[1].ToString(), "new:ProviderNotRegistered");
    EXPECT_TRUE(router.Resolve("Buy_gem", providers).UsedDefaultPolicy);
    const std::tuple<const char16_t*, const char16_t*, bool> rows[] = {
        {u"a*c", u"abbbc", true}, {u"a?c", u"ac", false}, {u"*x*", u"axb", true},
        {u"**", u"", true},       {u"a*", u"ba", false},  {u"*ab", u"aab", true}};
    for (const auto& [pattern, value, matches] : rows)
        EXPECT_EQ(AttributionRouter::WildcardMatch(pattern, value), matches)
            << QString::fromUtf16(pattern).toStdString();
}

TEST_F(AdaptersTest, TextsAreCutBetweenCharacters) {
    EXPECT_EQ(records::cutText(QString::fromUtf8("ab😀"), 3), "ab");
    EXPECT_EQ(ByteBrewEventMapping::SanitizeName("a.b/c"), "a_b_c");
    EXPECT_FALSE(AppsFlyerEventMapping::IsValidEventName("a-b"));
    TrackingParameters all;
    QString problem;
    ASSERT_TRUE(TrackingParameters::TryFrom({{"k", QString("abcdef")}, {"n", Decimal::scaled(15000000, 7)}},
                                            2, all, problem, 3));
    EXPECT_EQ(all.TryGet("k")->ToInvariantString(), "abc");
    EXPECT_EQ(all.TryGet("n")->ToInvariantString(), "1.5000000");
    EXPECT_FALSE(TrackingParameters::TryFrom({{"k", 1.0 / 0.0}}, 2, all, problem));
}

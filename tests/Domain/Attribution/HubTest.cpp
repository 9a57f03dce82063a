/*
 * Drives the attribution hub through refused consent, failing or silent providers, shutdowns and a
 * full outbox, on stepped time. The fixture holds the configuration, a store and two mock
 * providers; a test changes what it needs, builds a hub and awaits its calls through SteppedHours.
 * A provider's behaviour has to be set before the call that meets it. Results are read from the
 * store, the providers' counters and the hub's status. The VelkTracker tests work on static state,
 * so they clear the user id and shut the tracker down when they end.
 */
#include "Domain/Attribution/HubFixture.h"

#include "Domain/Attribution/FileAttributionEventStore.h"
#include "Domain/Attribution/VelkTracker.h"

#include <QTemporaryDir>

#include <thread>

using Delivery = ProviderDeliveryState;
using Behavior = MockProviderBehavior;
using namespace std::chrono_literals;

//! A hub with the providers "a" (analytics) and "b" (attribution).
class HubTest : public testing::Test {
protected:
    HubTest() {
        // The spaces and the capital are deliberate: this entry must still find the provider that
        // calls itself "a". DescribeProviders shows the name as it is written here.
        config->providers = {{.providerName = " A ", .requiredConsent = ConsentPurpose::Analytics},
                             {.providerName = "b", .requiredConsent = ConsentPurpose::Attribution}};
        // Without jitter the retry times are the same in each run.
        config->retryJitterRatio = 0;
    }
    ~HubTest() override {
        // The hub is awaited here because members are destroyed only after this body. The clock is
        // declared first, so it goes last and outlives the hub and the providers.
        if (hub) time.await(hub->ShutdownAsync());
    }
    // May be called again after a shutdown: the new hub gets the same store and providers, so it
    // finds the deliveries and counters of the one before.
    void start(ConsentSettings consent = VelkAttributionConsentGate::AllGranted()) {
        hub = std::make_shared<VelkAttributionManager>(config, VelkAttributionManager::Providers{a, b}, store,
                                                       nullptr, NullAttributionLogger::Instance());
        time.await(hub->InitializeAsync(consent));
    }
    QString track(ConsentPurpose purpose = ConsentPurpose::Analytics) {
        const TrackingReceipt receipt = time.await(hub->TrackEvent("event", {}, {}, purpose));
        EXPECT_TRUE(receipt.IsPersisted()) << receipt.ToString().toStdString();
        return receipt.EventId;
    }
    Delivery stateOf(const QString& id, const QString& provider) const {
        // value() throws if the store has no delivery of this event for the provider, so a wrong
        // id ends the test instead of comparing a made-up state.
        return store->GetDelivery(id, provider).value().state;
    }
    ProviderState providerState(int index) const { return hub->GetStatus().Providers[index].State; }

    SteppedHours time;
    std::shared_ptr<AttributionConfig> config = AttributionConfig::CreateRuntimeDefault();
    std::shared_ptr<InMemoryAttributionEventStore> store = std::make_shared<InMemoryAttributionEventStore>();
    std::shared_ptr<MockAttributionProvider> a = std::make_shared<MockAttributionProvider>("a");
    std::shared_ptr<MockAttributionProvider> b = std::make_shared<MockAttributionProvider>("b");
    std::shared_ptr<VelkAttributionManager> hub;
};

TEST_F(HubTest, ConsentGivenRefusedAndGivenAgain) {
    start();
    const ConsentSettings granted = VelkAttributionConsentGate::AllGranted();
    // A refusal closes the three open states as Suppressed. The three ended states stay as they
    // are, because consent cannot undo what was already accepted or given up.
    const struct {
        Delivery before, after;
    } rows[] = {{Delivery::Pending, Delivery::Suppressed},
                {Delivery::Dispatching, Delivery::Suppressed},
                {Delivery::RetryPending, Delivery::Suppressed},
                {Delivery::AcceptedBySdk, Delivery::AcceptedBySdk},
                {Delivery::FailedPermanent, Delivery::FailedPermanent},
                {Delivery::Unsupported, Delivery::Unsupported}};
    for (const auto& row : rows) {
        SCOPED_TRACE(nameOf(row.before).toStdString());
        // The retryable answer keeps the delivery from being accepted, and ForceDeliveryState then
        // puts it into the row's state. Accept is set in between, so whatever reached the provider
        // later would succeed and show in EventCount.
        a->DispatchBehavior = Behavior::Retryable;
        const QString id = track();
        a->DispatchBehavior = Behavior::Accept;
        store->ForceDeliveryState(id, "a", row.before);
        // Read after the first attempt, so that only calls made after the refusal can change the
        // comparison.
        const int received = a->EventCount;

        ConsentSettings refused = granted;
        refused.analytics = ConsentState::Denied;
        time.await(hub->SetConsent(refused));
        EXPECT_EQ(stateOf(id, "a"), row.after);
        EXPECT_EQ(stateOf(id, "b"), Delivery::AcceptedBySdk);
        EXPECT_EQ(providerState(0), ProviderState::Disabled);
        const TrackingReceipt refusal = time.await(hub->TrackEvent("event"));
        // The call names no purpose, and the message shows that Analytics is then assumed.
        EXPECT_EQ(refusal.Message, "Consent for purpose Analytics is denied; nothing was stored.");

        time.await(hub->SetConsent(granted));
        // An hour leaves time for a retry that was planned before the refusal to show itself.
        time.pass(1h);
        EXPECT_EQ(a->EventCount, received) << "an event came that had been refused";
        EXPECT_EQ(providerState(0), ProviderState::Ready);
        track();
        EXPECT_EQ(a->EventCount, received + 1);
    }
    EXPECT_EQ(a->InitializeCount, 1) << "it was never stopped, so it needs no second start";
}

TEST_F(HubTest, AnEventThatWaitsForConsentAsksForItsOwnPurpose) {
    // Advertising is left undecided by the consent given below, so this policy decides what
    // becomes of the event.
    config->unknownConsentPolicy = ConsentUnknownPolicy::QueueUntilDecision;
    for (const ConsentState decision : {ConsentState::Granted, ConsentState::Denied}) {
        SCOPED_TRACE(nameOf(decision).toStdString());
        const int before = a->EventCount;
        start({.analytics = ConsentState::Granted});
        // Provider "a" requires only Analytics, which is granted. The event must still wait,
        // because its own purpose is Advertising.
        const QString id = track(ConsentPurpose::Advertising);
        time.pass(1h);
        EXPECT_EQ(a->EventCount, before);
        time.await(hub->SetConsent({.analytics = ConsentState::Granted, .advertising = decision}));
        const bool granted = decision == ConsentState::Granted;
        EXPECT_EQ(stateOf(id, "a"), granted ? Delivery::AcceptedBySdk : Delivery::Suppressed);
        // The bool counts as a number: a grant expects one more event, a refusal none.
        EXPECT_EQ(a->EventCount, before + granted);
        // The next round opens a new hub on the same store, so this one has to end first. After
        // the last round the fixture's destructor calls ShutdownAsync on the same hub once more.
        time.await(hub->ShutdownAsync());
    }
}

TEST_F(HubTest, RetriesEndAfterNineAttemptsAndLeaveTheOtherProviderAlone) {
    start();
    a->DispatchBehavior = Behavior::Throw;
    const QString id = track();
    EXPECT_EQ(stateOf(id, "b"), Delivery::AcceptedBySdk);
    // A copy of the delivery after the first throw: it waits for a retry and names the exception's
    // type.
    const auto first = *store->GetDelivery(id, "a");
    EXPECT_EQ(first.state, Delivery::RetryPending);
    EXPECT_EQ(first.lastErrorType, "InvalidOperationException");
    ASSERT_TRUE(time.waitFor([&] { return stateOf(id, "a") == Delivery::FailedPermanent; }, 2h));
    EXPECT_EQ(store->GetDelivery(id, "a")->attemptCount, 9);
    // Nine attempts at "a" must not send the event to "b" a second time.
    EXPECT_EQ(b->EventCount, 1);
}

TEST_F(HubTest, WhatWaitsForOneProviderHidesNothingFromAnother) {
    // One less than the six events below, so what waits for "a" is more than one flush takes.
    config->maximumPendingEventsPerFlush = 5;
    a->InitializeBehavior = Behavior::Retryable;
    // Each event goes to one provider only. Without the routes "b" would get the six as well, and
    // its count of 1 would prove nothing.
    config->eventRoutes = {{.eventPattern = "event", .providerNames = {"a"}},
                           {.eventPattern = "other", .providerNames = {"b"}}};
    start();
    for (int i = 0; i < 6; ++i)
        track();
    time.await(hub->TrackEvent("other"));
    // The seventh event arrives although six older ones stand before it. A flush that took the
    // first five whatever their provider would not reach it.
    EXPECT_EQ(b->EventCount, 1);
    a->InitializeBehavior = Behavior::Accept;
    time.await(hub->RetryProvider("a"));
    // Six events do not fit in one flush of five, so a further flush has to follow by itself.
    EXPECT_TRUE(time.waitFor([&] { return a->EventCount == 6; }, 10s));
}

namespace {
//! Never answers, whatever its token says.
class DeafProvider final : public IAttributionProvider, public ITrackingProvider {
public:
    QString Name() const override { return "a"; }
    QCoro::Task<> InitializeAsync(host::CancellationToken) override {
        if (!starts) co_await never;
    }
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent, host::CancellationToken) override {
        // Counted before the wait, so a test can tell that a call is under way.
        ++calls;
        co_await never;
        co_return ProviderDispatchResult::Accepted();
    }
    bool starts = true;
    int calls = 0;
    // No code completes it, so a co_await on it does not return.
    host::Completion<> never;
};
} // namespace

TEST_F(HubTest, AProviderThatNeverAnswersIsGivenUp) {
    const auto deaf = std::make_shared<DeafProvider>();
    const auto make = [&] {
        hub = std::make_shared<VelkAttributionManager>(config, VelkAttributionManager::Providers{deaf, b},
                                                       store, nullptr, NullAttributionLogger::Instance());
        // Returns even when the provider does not: the hub gives up the start and goes on to "b".
        time.await(hub->InitializeAsync(VelkAttributionConsentGate::AllGranted()));
    };
    deaf->starts = false;
    make();
    EXPECT_EQ(hub->DescribeProviders(), " A =RetryPending (Timeout) | b=Ready");
    deaf->starts = true;
    // Asked for as "a" although the configuration says " A ".
    time.await(hub->RetryProvider("a"));
    const QString id = track();
    // The await in track came back without the provider's answer, and the delivery names the
    // reason.
    EXPECT_EQ(store->GetDelivery(id, "a")->lastErrorType, "Timeout");
    EXPECT_EQ(stateOf(id, "b"), Delivery::AcceptedBySdk);

    // A shutdown in the middle is no attempt
    const host::Completion<TrackingReceipt> second = host::share(hub->TrackEvent("event"));
    // The first event made one call, so the second call shows that the new event is inside the
    // provider. A shutdown before that would not interrupt anything.
    ASSERT_TRUE(time.waitFor([&] { return deaf->calls == 2; }, 1s));
    time.await(hub->ShutdownAsync());
    const auto pending = time.await(store->GetPendingAsync(10));
    ASSERT_EQ(pending.size(), 2);
    // Both events are still pending in the order they were tracked, so place 1 is the interrupted
    // one. It keeps its full number of attempts, as the count of 0 shows.
    EXPECT_EQ(pending[1].deliveries[0].lastErrorType, "Shutdown");
    EXPECT_EQ(pending[1].deliveries[0].attemptCount, 0);
}

namespace {
//! Knows whether it should be called.
class StrictProvider final : public IAttributionProvider, public ITrackingProvider {
public:
    QString Name() const override { return "a"; }
    QCoro::Task<> InitializeAsync(host::CancellationToken) override { co_return; }
    QCoro::Task<ProviderDispatchResult> TrackEventAsync(TrackingEvent, host::CancellationToken) override {
        callsWhileRefused += isRefused;
        co_return ProviderDispatchResult::Accepted();
    }
    bool isRefused = false;
    int callsWhileRefused = 0;
};
} // namespace

TEST_F(HubTest, ARefusalHoldsAtOnceWhateverIsUnderWay) {
    const QTemporaryDir folder;
    const auto strict = std::make_shared<StrictProvider>();
    const auto onDisk = std::make_shared<FileAttributionEventStore>(folder.filePath("outbox.json"),
                                                                    AttributionOutboxLimits());
    hub = std::make_shared<VelkAttributionManager>(config, VelkAttributionManager::Providers{strict, b},
                                                   onDisk, nullptr, NullAttributionLogger::Instance());
    time.await(hub->InitializeAsync(VelkAttributionConsentGate::AllGranted()));
    // Each round refuses a little later than the one before: after 0, 1, 2 and up to 59 pauses of
    // 200 microseconds. So the refusal meets the three events at different points of being stored
    // and sent.
    for (int moment = 0; moment < 60; ++moment) {
        for (int i = 0; i < 3; ++i)
            host::detach(hub->TrackEvent("event"));
        for (int i = 0; i < moment; ++i) {
            // Drained by hand and not through waitFor, which could move the clock. Here only the
            // work in progress advances.
            host::MainThread::drain();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        strict->isRefused = true;
        time.await(hub->SetConsent(VelkAttributionConsentGate::AllDenied()));
        // A call that was already on its way has this minute to arrive and be counted.
        time.pass(1min);
        ASSERT_EQ(strict->callsWhileRefused, 0) << moment;
        // Must come before the grant, or events sent rightly afterwards would count as mistakes.
        strict->isRefused = false;
        time.await(hub->SetConsent(VelkAttributionConsentGate::AllGranted()));
    }
}

TEST_F(HubTest, AStartThatEndsAfterARefusalDoesNotCount) {
    // The refusal comes after 1 s and the provider's start ends after 5 s, so the start succeeds
    // at a time when it is no longer wanted.
    a->InitializeDelay = 5s;
    hub = std::make_shared<VelkAttributionManager>(config, VelkAttributionManager::Providers{a, b}, store);
    const auto started = host::share(hub->InitializeAsync(VelkAttributionConsentGate::AllGranted()));
    time.pass(1s);
    // Not awaited, because it may itself have to wait for the start that is under way.
    host::detach(hub->SetConsent(VelkAttributionConsentGate::AllDenied()));
    time.pass(10s);
    // The interrupted call has to end too; whoever awaits it must not hang.
    EXPECT_TRUE(started.isDone());
    EXPECT_EQ(providerState(0), ProviderState::Disabled);
}

namespace {
//! Takes its time over the user's id.
class SlowProvider final : public IAttributionProvider, public IIdentityProvider {
public:
    QString Name() const override { return "a"; }
    QCoro::Task<> InitializeAsync(host::CancellationToken) override {
        ++starts;
        co_return;
    }
    QCoro::Task<> SetUserIdAsync(QString, host::CancellationToken token) override {
        // The token can cut the delay short, unlike the waits of DeafProvider.
        co_await host::delay(2s, token);
    }
    QCoro::Task<> ClearUserIdAsync(host::CancellationToken) override { co_return; }
    int starts = 0;
};
} // namespace

TEST_F(HubTest, ARefusalDuringTheWaitsOfTheStartHoldsUntilItIsTakenBack) {
    // While the hub is told who the user is, and while the provider's own start tells it again
    for (const auto moment : {1s, 3s}) {
        SCOPED_TRACE(moment.count());
        const auto slow = std::make_shared<SlowProvider>();
        // Id and consent are given before there is a hub; the tracker keeps them and hands them
        // over when it starts.
        time.await(VelkTracker::SetUserId("7"));
        time.await(VelkTracker::SetConsent(VelkAttributionConsentGate::AllGranted()));
        const VelkAttributionManager::Providers providers{slow};
        host::detach(VelkTracker::InitializeAsync(config, providers, {}, store, {},
                                                  NullAttributionLogger::Instance()));
        time.pass(moment);
        host::detach(VelkTracker::SetConsent(VelkAttributionConsentGate::AllDenied()));
        time.pass(1min);
        EXPECT_EQ(VelkTracker::GetStatus().Consent, VelkAttributionConsentGate::AllDenied());
        EXPECT_EQ(VelkTracker::GetStatus().Providers[0].State, ProviderState::Disabled);
        // Neither moment had reached InitializeAsync, and the refusal must keep the start from
        // getting there afterwards. The later grant then makes exactly one start.
        EXPECT_EQ(slow->starts, 0);

        time.await(VelkTracker::SetConsent(VelkAttributionConsentGate::AllGranted()));
        EXPECT_EQ(VelkTracker::GetStatus().Providers[0].State, ProviderState::Ready);
        EXPECT_EQ(slow->starts, 1);
        time.await(VelkTracker::ClearUserId());
        time.await(VelkTracker::ShutdownAsync());
    }
}

TEST_F(HubTest, AnOutboxAtItsByteLimitIsDeliveredThoughRetriesMakeItLonger) {
    const QTemporaryDir folder;
    const auto onDisk = std::make_shared<FileAttributionEventStore>(
        folder.filePath("outbox.json"), AttributionOutboxLimits{.maximumBytes = 20'000});
    // Takes "b" out of the configuration, because this hub is given "a" alone.
    config->providers.removeLast();
    // While the provider has not started nothing is sent, so the events pile up until the outbox
    // is full.
    a->InitializeBehavior = Behavior::Retryable;
    hub = std::make_shared<VelkAttributionManager>(config, VelkAttributionManager::Providers{a}, onDisk,
                                                   nullptr, NullAttributionLogger::Instance());
    time.await(hub->InitializeAsync(VelkAttributionConsentGate::AllGranted()));
    int kept = 0;
    // The first receipt that is not persisted ends the loop, so kept is the number of events the
    // file holds.
    while (time.await(hub->TrackEvent("event")).IsPersisted())
        ++kept;
    // Guards the test itself: with only a few events the limit would hardly be tried.
    ASSERT_GT(kept, 20);

    a->InitializeBehavior = Behavior::Accept;
    // Each failed attempt writes an error type and a count into its record. The file is already at
    // its limit, so these updates have to get through although a new event would not.
    a->DispatchBehavior = Behavior::Throw;
    time.await(hub->RetryProvider("a"));
    time.pass(1s);
    a->DispatchBehavior = Behavior::Accept;
    // The result is not looked at, because the exact count is compared next and would also catch
    // an event delivered twice.
    time.waitFor([&] { return a->EventCount >= kept; }, 10min);
    EXPECT_EQ(a->EventCount, kept);
    // Delivered records have made room, so a new event is accepted again.
    track();
    EXPECT_EQ(a->EventCount, kept + 1);
}

TEST_F(HubTest, PurchasesAreCheckedAndCountOnce) {
    start();
    const PurchaseEvent good{
        .transactionId = " t1 ", .productId = "gems", .price = Decimal::scaled(1250, 2), .currency = "irr"};
    // Changes one field of a valid purchase, so each message can come from one cause only.
    const auto with = [&](auto change) {
        PurchaseEvent purchase = good;
        change(purchase);
        return time.await(hub->TrackPurchase(purchase)).Message;
    };
    EXPECT_EQ(with([](auto& p) { p.transactionId = " "; }),
              "Purchase transactionId and productId are required.");
    EXPECT_EQ(with([](auto& p) { p.price = Decimal(-1); }), "Purchase price must not be negative.");
    EXPECT_EQ(with([](auto& p) { p.quantity = 0; }), "Purchase quantity must be at least 1.");
    // Small letters are accepted, but a space is not cut off: " irr" has four characters.
    EXPECT_EQ(with([](auto& p) { p.currency = " irr"; }), "Purchase currency must be a 3 letter ISO code.");
    EXPECT_EQ(with([](auto&) {}), "Persisted to the local outbox.");
    // The same transaction again is recognised although it is a new call. The purchases refused
    // above left nothing behind that would have blocked the first good one.
    EXPECT_EQ(with([](auto&) {}), "Event id or idempotency key already exists; it was not stored twice.");
    ASSERT_EQ(b->PurchaseCount, 1);
    // The amount is passed on as text with both decimals, 1250 with scale 2 giving "12.50", and
    // the currency in capitals.
    EXPECT_EQ(b->ReceivedEvents[0].amountInvariant, "12.50");
    EXPECT_EQ(b->ReceivedEvents[0].currency, "IRR");
}

TEST_F(HubTest, TheTrackerRemembersWhatWasSaidLast) {
    const auto make = [&] {
        return time.await(
            VelkTracker::InitializeAsync(config, {a, b}, {}, store, {}, NullAttributionLogger::Instance()));
    };
    // Without a hub the call still answers with a receipt and does not throw.
    EXPECT_EQ(time.await(VelkTracker::TrackEvent("event", TrackingMap())).State,
              TrackingReceiptState::NotInitialized);
    time.await(VelkTracker::SetUserId(" 7 "));
    time.await(VelkTracker::SetConsent(VelkAttributionConsentGate::AllGranted()));
    EXPECT_EQ(make().State, AttributionSystemState::Ready);
    // The spaces around the id were cut off before the provider got it.
    EXPECT_EQ(a->LastUserId, "7");
    time.await(VelkTracker::SetUserId("8"));
    time.await(VelkTracker::SetConsent(VelkAttributionConsentGate::AllDenied()));
    time.await(VelkTracker::ShutdownAsync());
    EXPECT_EQ(VelkTracker::DescribeProviders(), "Attribution hub is not initialized.");
    // The second hub starts with what was said last to the first, the refusal and the id "8", not
    // with what the first one was started with.
    EXPECT_EQ(make().State, AttributionSystemState::Disabled) << "an old consent came back";
    EXPECT_EQ(a->LastUserId, "8");
    // The tracker would otherwise carry the id into the next test.
    time.await(VelkTracker::ClearUserId());
    time.await(VelkTracker::ShutdownAsync());
}

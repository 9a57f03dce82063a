/*
 * Checks an event whose listeners are pairs of an object and one of its member functions. The
 * first test mixes listeners that count, throw or remove themselves, then compares counts and
 * captured output over firings, a pause and a removal. The second fires on one thread while
 * another keeps subscribing and unsubscribing the same pair.
 */
#include "Core/Records/SafeEvent.h"

#include <QString>
#include <gmock/gmock.h>
#include <thread>

namespace {

struct Counter {
    SafeEvent<QString>* event = nullptr;
    int calls = 0;
    void count(const QString&) { ++calls; }
    void countOnce(const QString&) {
        ++calls;
        // Runs while Invoke is still going through the listeners, and the later ones must be
        // reached all the same.
        event->Unsubscribe({this, &Counter::countOnce});
    }
    void fail(const QString&) { throw std::runtime_error("broken"); }
};

} // namespace

TEST(SafeEvent, CallsEachListenerOfTheMomentInSpiteOfFailuresAndChanges) {
    SafeEvent<QString> event;
    Counter once{&event}, failing, last;
    event.Subscribe({&once, &Counter::countOnce});
    event.Subscribe({&failing, &Counter::fail});
    event.Subscribe({&last, &Counter::count});
    event.Subscribe({&last, &Counter::count});
    event.Subscribe(nullptr);
    // Five subscriptions leave three: the repeated pair and the null one add nothing.
    EXPECT_EQ(event.Count(), 3);

    testing::internal::CaptureStdout();
    event.Invoke("a");
    event.Invoke("b");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "Listener failed: broken\nListener failed: broken\n");
    EXPECT_EQ(once.calls, 1);
    EXPECT_EQ(last.calls, 2);

    event.Pause();
    event.Invoke("dropped");
    event.Resume();
    EXPECT_EQ(last.calls, 2);
    // A pair must match in both parts. failing was subscribed with fail, so this removes nothing.
    event.Unsubscribe({&failing, &Counter::count});
    EXPECT_EQ(event.Count(), 2);
}

TEST(SafeEvent, ThreadsMayChangeItWhileItFires) {
    SafeEvent<int> event;
    struct Target {
        std::atomic<int> calls = 0;
        void call(const int&) { ++calls; }
    } stable, changing;
    event.Subscribe({&stable, &Target::call});
    std::thread changer([&] {
        for (int i = 0; i < 5000; ++i) {
            event.Subscribe({&changing, &Target::call});
            event.Unsubscribe({&changing, &Target::call});
        }
    });
    for (int i = 0; i < 5000; ++i)
        event.Invoke(i);
    // The count is settled only after the last Unsubscribe.
    changer.join();
    EXPECT_EQ(stable.calls, 5000);
    EXPECT_EQ(event.Count(), 1);
}

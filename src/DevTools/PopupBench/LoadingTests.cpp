/*
 * Tests the loading overlay: its text, its minimum display time, and what happens when several
 * requests share it. Simple tests show the overlay in the callback and leave a coroutine to hide
 * it after a pause; the trickier ones run wholly in a coroutine, because their result depends on
 * when each show and hide falls. The state is read back through IsLoadingActive,
 * CountActiveLoadingPopups and shownMessage. All of them act on the same popupManager, so an
 * overlay left up by one test can upset the next.
 */
#include "DevTools/PopupBench/PopupTestManager.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Scene/Scenes.h"
#include "UI/Popups/LoadingPopup.h"

using host::nextFrame;
using host::Routine;
using host::seconds;

// Reads the text from the popup found in the scene, not from the manager, so the tests compare
// what the overlay really holds. With no overlay it returns an empty string, which differs from
// every text the callers expect and so turns into a failed check, not a null access.
static QString shownMessage() {
    const auto* overlay = host::Scenes::instance()->find<LoadingPopup>();
    return overlay ? overlay->message() : QString();
}

void PopupTestManager::addLoadingTests() {
    m_family = "Loading overlay";
    struct Timed {
        const char* name;
        const char* label;
        const char* message;
        double seconds;
    };
    const Timed tests[] = {
        {"TestLoadingBasic", "Loading Basic", "Loading...", 2},
        {"TestLoadingCustomMessage", "Loading Custom Message", "Please wait while we process your request...",
         3},
        {"TestLoadingWithTimeout", "Loading With Timeout", "This will auto-hide in 5 seconds", 5},
    };
    // ShowLoading receives only the message, never the duration. The overlay goes away because the
    // routine hides it after test.seconds, and that includes the row whose text speaks of hiding
    // by itself.
    for (const Timed& test : tests)
        add(test.name, testing(test.label), [this, test] {
            checkLoading(test.label, [&] { popupManager->ShowLoading(test.message); });
            startRoutine(HideLoadingAfterDelayLoading(test.seconds));
        });
    // Show and hide follow each other directly while the show time is 2, so a manager that keeps
    // the minimum leaves the overlay up for about two seconds. This is judged by watching.
    add("TestLoadingCheckMinimumTime", "Test Loading Check Minimum Time", [] {
        const LoadingRequest request = LoadingRequest("Loading...").SetShowTime(2);
        PopupManager::Instance()->ShowLoading(request);
        PopupManager::Instance()->HideLoading(request);
    });
    // Three shows are answered by a single ForceHideLoading. The check follows with no pause, so
    // the active state must be cleared within that call and not after an animation or delay.
    add("TestLoadingForceHide", "Testing force hide...", [this] {
        for (int n = 1; n <= 3; ++n)
            popupManager->ShowLoading(QString("Call %1").arg(n));
        popupManager->ForceHideLoading();
        Log("Force hide called - loading should be hidden immediately");
        check("Loading Force Hide", !popupManager->IsLoadingActive(), "The loading overlay is still up");
    });
    add("TestLoadingCancelInvokesOnHide", "Testing cancel with several requests...", [this] {
        // Both requests add to the same two counters. They are shared pointers because the
        // callbacks fire after this function has returned.
        const auto cancels = std::make_shared<int>(0), hides = std::make_shared<int>(0);
        // Builds a callback that bumps one counter and logs one line. The counter and the text are
        // captured by value, so each callback keeps its own copy of the text and a share of the
        // counter.
        const auto counts = [this](const auto& counter, const QString& line) {
            return OwnedCallback{this, [this, counter, line] {
                                     ++*counter;
                                     Log(line);
                                 }};
        };
        checkLoading("Loading Cancel Invokes OnHide (manual - click Cancel)", [&] {
            for (const QString name : {"A", "B"})
                popupManager->ShowLoading(LoadingRequest::Create("Cancellable " + name)
                                              .WithShowTime(0.1)
                                              .AsCancellable(true)
                                              .WithCancelCallback(counts(cancels, "OnCancel " + name))
                                              .WithOnHide(counts(hides, "OnHide " + name))
                                              .Build());
            Log("Click the Cancel button on the loading popup to complete this test.");
            // The counters are read at the moment this line is logged. Later progress shows in the
            // OnCancel and OnHide lines, one of each for A and for B.
            Log(QString("Track: cancelCount/hideCount should both become 2. (cancel=%1, hide=%2)")
                    .arg(*cancels)
                    .arg(*hides));
        });
    });
    add("TestLoadingUpdateMessage", "Testing loading message update...",
        [this] { startRoutine(LoadingUpdateSequence()); });
    add("TestLoadingMultipleShow", "Testing multiple loading show calls (must reuse a single popup)...",
        [this] {
            for (const char* message : {"First call", "Second call", "Third call"})
                popupManager->ShowLoading(message);
            startRoutine(MultipleShowSequence());
        });
    add("TestLoadingReshowDuringMinDisplay",
        "Testing re-show while the min-display delayed-hide is pending...",
        [this] { startRoutine(ReshowDuringMinDisplaySequence()); });
    add("TestLoadingMultiRequestOnHide", "Testing multi-request loading with per-request OnHide...", [this] {
        const auto hides = std::make_shared<int>(0);
        // The lambda itself captures by reference and is used only within this callback, but the
        // OnHide inside it copies hides and n, because it runs much later.
        const auto request = [&](int n) {
            const OwnedCallback onHide{this, [this, hides, n] {
                                           ++*hides;
                                           Log(QString("OnHide for request %1").arg(n));
                                       }};
            return LoadingRequest(QString("Request %1").arg(n)).SetShowTime(0.2).SetOnHide(onHide);
        };
        const LoadingRequest first = request(1), second = request(2);
        popupManager->ShowLoading(first);
        popupManager->ShowLoading(second);
        // The count is passed as a function, not a number, so the routine reads it at the end; a
        // value taken here would be fixed before the hides.
        startRoutine(MultiRequestHideSequence(first, second, [hides] { return *hides; }));
    });
    add("TestLoadingMinDisplayTimeSingleSource", "Testing min display time is owned by SubManager only...",
        [this] {
            // The clock is read before ShowLoading so that the measured time covers the whole
            // display. The 1 passed to VerifyMinDisplayTime has to agree with SetShowTime(1).
            const double start = host::FrameLoop::instance()->clock().time();
            const LoadingRequest request = LoadingRequest("Min time 1.0s").SetShowTime(1);
            popupManager->ShowLoading(request);
            popupManager->HideLoading(request);
            startRoutine(VerifyMinDisplayTime(start, 1));
        });
    add("TestLoadingRapidShowHide", "Testing rapid loading show/hide...",
        [this] { startRoutine(RapidLoadingSequence()); });
    add("TestLoadingProgressSimulation", "Testing loading progress simulation...",
        [this] { startRoutine(ProgressSimulation()); });
}

// Hides whatever overlay its caller has shown. HideLoadingAfterDelayLoading does the same without
// the log line.
Routine PopupTestManager::HideLoadingAfterDelay(double delay) {
    co_await seconds(delay);
    popupManager->HideLoading();
    Log("Loading hidden after delay");
}

Routine PopupTestManager::HideLoadingAfterDelayLoading(double delay) {
    co_await seconds(delay);
    popupManager->HideLoading();
}

Routine PopupTestManager::LoadingUpdateSequence() {
    popupManager->ShowLoading("Step 1: Initializing...");
    co_await seconds(1);
    // Stays empty while every step matches; after several mismatches it names the last one. The
    // text is compared right after the update, so the overlay must take it over without waiting
    // for a frame.
    QString wrong;
    for (const QString step : {"Step 2: Loading data...", "Step 3: Processing...", "Step 4: Finalizing..."}) {
        popupManager->UpdateLoadingMessage(step);
        if (shownMessage() != step) wrong = step;
        co_await seconds(1);
    }
    popupManager->HideLoading();
    check("Loading Update Message", wrong.isEmpty(), "The overlay did not show \"" + wrong + '"');
}

Routine PopupTestManager::MultipleShowSequence() {
    co_await seconds(0.5);
    const int count = CountActiveLoadingPopups();
    // On a wrong count the routine clears the screen and stops, so a surplus popup is not left
    // behind and the same test does not go on to report success.
    if (count != 1) {
        LogFailure("Loading Multiple Show Calls",
                   QString("Expected exactly 1 loading popup, found %1").arg(count));
        popupManager->ForceHideLoading();
        co_return;
    }
    Log("Only one loading popup is visible after 3 Show calls (expected)");
    popupManager->HideLoading();
    co_await seconds(1);
    // Both conditions are needed: the manager could report inactive while a popup is still in the
    // scene. A single HideLoading is expected to answer all three Show calls.
    check("Loading Multiple Show Calls", !popupManager->IsLoadingActive() && CountActiveLoadingPopups() == 0,
          "Loading did not hide after HideLoading()");
}

// Checks that a hide still pending from the first request does not take down the second. Request 1
// is hidden at 0 but held until about 0.6; request 2 arrives at 0.3. The state is read at 0.8,
// after the first hide would have struck and before request 2's own 0.6 seconds end at 0.9.
Routine PopupTestManager::ReshowDuringMinDisplaySequence() {
    const LoadingRequest first = LoadingRequest("Request 1").SetShowTime(0.6);
    popupManager->ShowLoading(first);
    popupManager->HideLoading(first);
    co_await seconds(0.3);
    const LoadingRequest second = LoadingRequest("Request 2").SetShowTime(0.6);
    popupManager->ShowLoading(second);
    co_await seconds(0.5);
    const int count = CountActiveLoadingPopups();
    const bool visible = popupManager->IsLoadingActive();
    if (count != 1 || !visible) {
        LogFailure("Loading Reshow During Min Display",
                   QString("Expected 1 active popup that is still visible, found %1 (IsLoadingActive=%2)")
                       .arg(count)
                       .arg(visible ? "True" : "False"));
        popupManager->ForceHideLoading();
        co_return;
    }
    Log("Single popup survived the re-show (expected). Now hiding it.");
    // At this point about 0.1 of request 2's minimum is left, so the one-second wait leaves ample
    // time for the delayed hide to finish.
    popupManager->HideLoading(second);
    co_await seconds(1);
    check("Loading Reshow During Min Display",
          !popupManager->IsLoadingActive() && CountActiveLoadingPopups() == 0, "Loading got stuck on screen");
}

// The parameters are taken by value so that they are copied into the coroutine's frame; references
// would dangle once the starting callback returned. Request 1 is hidden at 0.5 seconds and request
// 2 at 1.0, both past their 0.2 show time, and the OnHide calls are counted at 1.8.
Routine PopupTestManager::MultiRequestHideSequence(LoadingRequest req1, LoadingRequest req2,
                                                   std::function<int()> getHideCount) {
    co_await seconds(0.5);
    popupManager->HideLoading(req1);
    Log("Hid request 1 - loading should still be visible");
    // A failure here does not end the routine: request 2 is still hidden, so the overlay gets its
    // matching hide and the OnHide count is still judged.
    if (popupManager->IsLoadingActive())
        Log("Loading still active after first hide (expected)");
    else
        LogFailure("Multi Request OnHide", "Loading hid after first request Hide()");
    co_await seconds(0.5);
    popupManager->HideLoading(req2);
    Log("Hid request 2 - loading should hide");
    co_await seconds(0.8);
    const int hides = getHideCount();
    if (hides == 2)
        LogSuccess("Loading Multi Request With OnHide");
    else
        LogFailure("Multi Request OnHide", QString("Expected 2 OnHide calls, got %1").arg(hides));
}

// Polls once per frame until the overlay is gone, then judges only the lower bound. With an
// expected minimum of 1 second, 0.97 passes thanks to the 0.05 tolerance, while 0.90 is reported
// as too early.
Routine PopupTestManager::VerifyMinDisplayTime(double start, double expectedMin) {
    while (popupManager->IsLoadingActive())
        co_await nextFrame();
    const double elapsed = host::FrameLoop::instance()->clock().time() - start;
    if (elapsed >= expectedMin - 0.05)
        LogSuccess(QString("Loading MinDisplayTime Single Source (elapsed=%1s)").arg(elapsed, 0, 'f', 2));
    else
        LogFailure("MinDisplayTime",
                   QString("Hid too early: %1s < %2s").arg(elapsed, 0, 'f', 2).arg(expectedMin));
}

Routine PopupTestManager::RapidLoadingSequence() {
    bool shown = true;
    for (int n = 1; n <= 5; ++n) {
        popupManager->ShowLoading(QString("Quick load #%1").arg(n));
        // One miss keeps shown false for the remaining rounds. The state is read straight after
        // ShowLoading, before the pause, so a late appearance counts as a miss.
        shown = shown && popupManager->IsLoadingActive();
        co_await seconds(0.3);
        popupManager->HideLoading();
        co_await seconds(0.2);
    }
    check("Loading Rapid Show/Hide", shown, "The loading overlay did not show each time");
}

Routine PopupTestManager::ProgressSimulation() {
    popupManager->ShowLoading("Downloading: 0%");
    QString last;
    // Eleven updates from 0 to 100, 0.3 seconds each, take about 3.3 seconds. In the pattern only
    // %1 is replaced and the last percent sign stays, so 40 gives "Downloading: 40%".
    for (int percent = 0; percent <= 100; percent += 10) {
        last = QString("Downloading: %1%").arg(percent);
        popupManager->UpdateLoadingMessage(last);
        co_await seconds(0.3);
    }
    // The text must be read before HideLoading, since shownMessage returns an empty string once
    // the overlay is gone. Only the final text, the one for 100%, is compared.
    const QString shown = shownMessage();
    popupManager->HideLoading();
    check("Loading Progress Simulation", shown == last, "The overlay shows \"" + shown + '"');
}

/*
 * Exercises popups of different kinds together, such as a dialog that starts the loading overlay
 * or a notification that opens a dialog. Some tests check the first popup at once and leave the
 * rest to button callbacks; others run as coroutines that space the steps with seconds.
 * ComplexChainRoutine, ErrorRecoveryRoutine and RetryRoutine do not show the overlay themselves:
 * whoever starts them calls ShowLoading first, and the routine takes it down. A new caller has to
 * keep to that pairing.
 */
#include "DevTools/PopupBench/PopupTestManager.h"

using enum DialogButtonStyle;
using host::Routine;
using host::seconds;

void PopupTestManager::addIntegrationTests() {
    m_family = "Integration";
    const auto show = [this](const char* label, const DialogRequest& request) {
        checkShown(label, 1, [&] { popupManager->ShowDialog(request); });
    };
    add("TestDialogWithLoading", "Testing dialog with loading...", [this, show] {
        // ShowLoading and the delayed hide belong together: without HideLoadingAfterDelay nothing
        // in this test would take the overlay down. Cancel has no callback, so that path never
        // raises an overlay.
        const OwnedCallback start{this, [this] {
                                      popupManager->ShowLoading("Loading started...");
                                      startRoutine(HideLoadingAfterDelay(2));
                                  }};
        show("Integration Dialog + Loading", DialogRequest::Create("Loading", "Start loading after confirm?")
                                                 .AddButton("Start", Green, start)
                                                 .AddButton("Cancel", Red));
    });
    // Either button produces a toast, a success or an error, so both paths give something to see.
    // The check itself is over once the dialog has been requested.
    add("TestToastAfterDialog", "Testing toast after dialog...", [this, show] {
        show("Integration Toast After Dialog",
             DialogRequest::Create("Toast", "Confirm to show toast")
                 .AddButton("Confirm", Green,
                            toasts(ToastRequest::Success("Process completed successfully!", 2)))
                 .AddButton("Cancel", Red, toasts(ToastRequest::Error("Process cancelled", 2))));
    });
    add("TestNotificationWithDialog", "Testing notification that opens a dialog...", [this] {
        const OwnedCallback open{this, [this] {
                                     popupManager->ShowDialog(
                                         DialogRequest::Create("Opened from Notification",
                                                               "This dialog was triggered from notification")
                                             .AddButton("Nice!", Purple));
                                 }};
        // The 1 counts the notification alone. The dialog is requested only if someone clicks the
        // notification, which is given 4 seconds, so it cannot be part of the automatic check.
        checkShown("Integration Notification + Dialog", 1, [&] {
            popupManager->ShowNotification(
                NotificationRequest("New Alert", "Click to open dialog", 4).SetOnClick(open));
        });
    });
    add("TestFullFlow", "Testing full popup flow...", [this] { startRoutine(FullFlowRoutine()); });
    add("TestLoadingWithNotification", "Testing loading with notification...",
        [this] { startRoutine(LoadingNotificationRoutine()); });
    add("TestAllPopups", "Testing all popup types together...", [this] { startRoutine(AllPopupsRoutine()); });
    // Start puts up "Step 1..." before launching the routine, which only changes the text of an
    // overlay that is already there. Skip and Cancel have no callback and end the test without a
    // chain.
    add("TestComplexChain", "Testing complex popup chain...", [this, show] {
        const OwnedCallback start{this, [this] {
                                      popupManager->ShowLoading("Step 1...");
                                      startRoutine(ComplexChainRoutine());
                                  }};
        show("Integration Complex Chain Started",
             DialogRequest::Create("Start Chain", "This will trigger a chain of popups")
                 .AddButton("Start", Green, start)
                 .AddButton("Skip", Yellow)
                 .AddButton("Cancel", Red));
    });
    // All three requests carry the same priority, so priority cannot decide between them, and the
    // texts number them in call order. Only the count of 3 is checked; the order is for the eye.
    add("TestDialogQueueMixed", "Testing mixed dialog queue...", [this] {
        checkShown("Integration Dialog Queue Mixed", 3, [&] {
            popupManager->ShowDialog(DialogRequest::Create("Alert!", "The first of three")
                                         .AddButton("OK", Red)
                                         .SetPriority(PopupPriority::Normal));
            popupManager->ShowDialog(DialogRequest::Create("Confirm?", "The second of three")
                                         .AddButton("Yes", Green)
                                         .AddButton("No", Red)
                                         .SetPriority(PopupPriority::Normal));
            popupManager->ShowDialog(DialogRequest::Create("Choose", "The last of three")
                                         .AddButton("Option A", Blue)
                                         .AddButton("Option B", Yellow)
                                         .AddButton("Option C", Orange)
                                         .SetPriority(PopupPriority::Normal));
        });
    });
    // The overlay goes up here because ErrorRecoveryRoutine begins with a wait and then hides it.
    add("TestErrorRecoveryFlow", "Testing error recovery flow...", [this] {
        popupManager->ShowLoading("Connecting to server...");
        startRoutine(ErrorRecoveryRoutine());
    });
    // The warning toast is tied to the background click, not to the button, so pressing "Or Click
    // Here" should be told apart from clicking outside.
    add("TestBackgroundActionIntegration", "Testing background action...", [this, show] {
        show("Integration Background Action",
             DialogRequest::Create("Background", "Click outside to trigger action")
                 .AddButton("Or Click Here", Purple)
                 .SetCloseOnBackground(true)
                 .SetBackgroundAction(toasts(ToastRequest::Warning("Closed via background click", 2))));
    });
}

// Runs on a fixed timetable: overlay from 0 to 1.5 seconds, dialog at 1.5, notification at 4.5.
// Only the closing notification is passed through checkShown, so the count is not mixed up with
// the dialog requested before it.
Routine PopupTestManager::FullFlowRoutine() {
    popupManager->ShowLoading("Starting process...");
    co_await seconds(1.5);
    popupManager->HideLoading();
    popupManager->ShowDialog(
        DialogRequest::Create("Confirm Step", "Proceed to next step?")
            .AddButton("Yes", Green, toasts(ToastRequest::Info("Moving to next step", 2)))
            .AddButton("No", Red, toasts(ToastRequest::Warning("Step skipped", 2))));
    // This is a plain pause, not a wait for an answer. The notification follows after 3 seconds
    // even if nobody has pressed Yes or No.
    co_await seconds(3);
    checkShown("Integration Full Flow", 1, [&] {
        popupManager->ShowNotification(
            NotificationRequest("Process Done", "Everything completed successfully", 3));
    });
}

Routine PopupTestManager::LoadingNotificationRoutine() {
    popupManager->ShowLoading("Processing...");
    co_await seconds(2);
    // The overlay is told to hide before the notification is requested, so the message that
    // processing has finished does not come while loading is still being asked for.
    popupManager->HideLoading();
    checkShown("Integration Loading + Notification", 1, [&] {
        popupManager->ShowNotification(NotificationRequest("Complete", "Processing finished!", 3));
    });
}

// The start times and durations are chosen to overlap. The toast starts at 0 with 2 seconds, the
// notification at 0.5 with 5, and the dialog at 1.0, so if durations run from the request, all
// three are up together until about 2.0. Longer pauses would lose the toast before the dialog
// arrives.
Routine PopupTestManager::AllPopupsRoutine() {
    popupManager->ShowToast(ToastRequest::Info("Starting test", 2));
    co_await seconds(0.5);
    popupManager->ShowNotification(NotificationRequest("Test", "Testing all popups", 5));
    co_await seconds(0.5);
    // Only the dialog is counted here; the toast and the notification were requested before
    // checkShown is entered.
    checkShown("Integration All Popups", 1, [&] {
        popupManager->ShowDialog(DialogRequest::Create("Dialog", "All popups are visible!")
                                     .AddButton("Button 1", Green)
                                     .AddButton("Button 2", Yellow)
                                     .AddButton("Button 3", Red));
    });
}

// Expects the overlay to be showing "Step 1..." already. The wait comes before each update, so
// every text gets a second: step 2 at 1 second, step 3 at 2, and the overlay is hidden at 3.
Routine PopupTestManager::ComplexChainRoutine() {
    for (const char* step : {"Step 2...", "Step 3..."}) {
        co_await seconds(1);
        popupManager->UpdateLoadingMessage(step);
    }
    // Without this extra pause "Step 3..." would be hidden as soon as it was set.
    co_await seconds(1);
    popupManager->HideLoading();
    // One press of Show Result raises a toast and a notification together. The callback captures
    // only this, since the routine may have finished long before the press.
    const OwnedCallback result{this, [this] {
                                   popupManager->ShowToast(ToastRequest::Success("Chain completed!", 2));
                                   popupManager->ShowNotification(
                                       NotificationRequest("Done", "All operations finished", 3));
                               }};
    popupManager->ShowDialog(DialogRequest::Create("Chain Complete", "All steps finished successfully!")
                                 .AddButton("Show Result", Blue, result));
}

// Plays a failed connection: two seconds under the caller's overlay, then a dialog with three ways
// on. No real connection is tried, so the failure dialog always comes.
Routine PopupTestManager::ErrorRecoveryRoutine() {
    co_await seconds(2);
    popupManager->HideLoading();
    // Repeats the pattern of the test's start: show the overlay, then launch the routine that will
    // hide it.
    const OwnedCallback retry{this, [this] {
                                  popupManager->ShowLoading("Retrying...");
                                  startRoutine(RetryRoutine());
                              }};
    // Background closing is switched off so that the choice has to be made with one of the three
    // buttons, each of which has its own visible result.
    checkShown("Integration Error Recovery", 1, [&] {
        popupManager->ShowDialog(
            DialogRequest::Create("Connection Failed",
                                  "Could not connect to server. What would you like to do?")
                .AddButton("Retry", Green, retry)
                .AddButton("Offline Mode", Yellow, toasts(ToastRequest::Info("Switched to offline mode", 2)))
                .AddButton("Cancel", Red, toasts(ToastRequest::Error("Operation cancelled", 2)))
                .SetCloseOnBackground(false));
    });
}

// Ends the retry path in success every time, so pressing Retry does not lead back to the failure
// dialog. Expects the "Retrying..." overlay to have been raised by the button's callback.
Routine PopupTestManager::RetryRoutine() {
    co_await seconds(1.5);
    popupManager->HideLoading();
    popupManager->ShowToast(ToastRequest::Success("Connected successfully!", 2));
    popupManager->ShowNotification(
        NotificationRequest("Connected", "You are now connected to the server", 3));
}

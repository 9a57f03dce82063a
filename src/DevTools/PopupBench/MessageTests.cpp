/*
 * Holds the tests for notifications and toasts, and those that send popups in batches under the
 * Pooling family. Single popups come from tables, and bursts are wrapped in one checkShown call
 * with the size of the burst as the expected count. The coroutines leave pauses between popups, so
 * most of them compare requestCount around each call and add up the misses for one check at the
 * end. The overlay routine asks IsLoadingActive instead.
 */
#include "DevTools/PopupBench/PopupTestManager.h"

using host::Routine;
using host::seconds;

void PopupTestManager::addNotificationTests() {
    m_family = "Notifications";
    struct Single {
        const char* name;
        const char* label;
        const char* message;
        double seconds;
        const char* click;
        const char* hide;
    };
    const Single tests[] = {
        {"TestNotificationBasic", "Notification Basic", "This is a basic notification", 3, "", ""},
        {"TestNotificationWithAction", "Notification With Action", "Click me!", 5,
         "Notification action clicked", ""},
        {"TestNotificationCustomDuration", "Notification Custom Duration",
         "This notification will stay for 10 seconds", 10, "", ""},
        {"TestNotificationShortDuration", "Notification Short Duration", "Gone in 2 seconds!", 2, "", ""},
        {"TestNotificationClickHandler", "Notification Click Handler", "Click to view", 5,
         "View action triggered", ""},
        {"TestNotificationHideCallback", "Notification Hide Callback", "Will log when hidden", 3, "",
         "Notification was hidden"},
        {"TestNotificationWithIcon", "Notification With Icon", "This notification should have an icon", 4, "",
         ""},
    };
    // Each run builds a fresh request from the copied row, so callbacks set in one run do not
    // carry over to the next.
    for (const Single& test : tests)
        add(test.name, testing(test.label), [this, test] {
            NotificationRequest request("Notification", test.message, test.seconds);
            // The test looks at the first character, so an empty text means that no callback is
            // attached. The pointer is dereferenced without a null check, so a row without a
            // callback needs an empty string, not nullptr.
            if (*test.click) request.SetOnClick(says(test.click));
            if (*test.hide) request.SetOnHide(says(test.hide));
            checkShown(test.label, 1, [&] { popupManager->ShowNotification(request); });
        });
    add("TestNotificationMultiple", "Testing several notifications...", [this] {
        // The expected count has to match the loop's bound; the same goes for the other burst
        // tests in this file.
        checkShown("Notification Multiple", 3, [&] {
            for (int n = 1; n <= 3; ++n)
                popupManager->ShowNotification(NotificationRequest(
                    QString("Notification #%1").arg(n), QString("This is notification number %1").arg(n), 4));
        });
    });
    add("TestNotificationSequence", "Testing notification sequence...",
        [this] { startRoutine(ShowNotificationSequence()); });
}

// Sends a notification each second, each lasting 3, so the first is still due to be up when the
// third arrives at 2 seconds.
Routine PopupTestManager::ShowNotificationSequence() {
    int missing = 0;
    for (int n = 1; n <= 3; ++n) {
        const int before = requestCount();
        popupManager->ShowNotification(
            NotificationRequest(QString("Sequential #%1").arg(n), QString("Notification %1 of 3").arg(n), 3));
        // The comparison adds 1 when the count did not change and 0 otherwise. It stands before
        // the pause, so nothing that happens during the wait can blur the result. If one of the
        // three was not taken, the check reports 1.
        missing += requestCount() == before;
        co_await seconds(1);
    }
    check("Notification Sequence", missing == 0, QString("%1 notifications did not show").arg(missing));
}

void PopupTestManager::addToastTests() {
    m_family = "Toasts";
    struct Single {
        const char* name;
        const char* label;
        // Holds a finished request, not its parts, so a row can use a constructor, a factory such
        // as Success, or a chain of setters. Every run of the test shows this same stored request.
        ToastRequest request;
    };
    const Single tests[] = {
        {"TestToastBasic", "Toast Basic", ToastRequest("This is a basic toast message")},
        {"TestToastSuccess", "Toast Success", ToastRequest::Success("Operation completed successfully!", 2)},
        {"TestToastError", "Toast Error", ToastRequest::Error("An error occurred!", 2)},
        {"TestToastWarning", "Toast Warning", ToastRequest::Warning("This is a warning!", 2)},
        {"TestToastInfo", "Toast Info", ToastRequest::Info("Here is some information", 2)},
        {"TestToastCustomDuration", "Toast Custom Duration", ToastRequest("This toast lasts 5 seconds", 5)},
        {"TestToastShortDuration", "Toast Short Duration", ToastRequest("Quick toast!", 1)},
        {"TestToastFluentAPI", "Toast Fluent API",
         ToastRequest("Fluent API Toast").SetType(ToastType::Success).SetDuration(3)},
    };
    for (const Single& test : tests)
        add(test.name, testing(test.label),
            [this, test] { checkShown(test.label, 1, [&] { popupManager->ShowToast(test.request); }); });
    // All five are requested in one go without a pause, which leaves the toasts no time to expire
    // between calls.
    add("TestToastRapidFire", "Testing many toasts at once...", [this] {
        checkShown("Toast Rapid Fire", 5, [&] {
            for (int n = 1; n <= 5; ++n)
                popupManager->ShowToast(ToastRequest(QString("Toast #%1").arg(n), 2));
        });
    });
    add("TestToastAllTypesSequence", "Testing all toast types in sequence...",
        [this] { startRoutine(ShowToastSequence()); });
}

Routine PopupTestManager::ShowToastSequence() {
    // Inside this routine the array hides the helper toasts() that other tests use to make button
    // callbacks.
    const ToastRequest toasts[] = {
        ToastRequest("Default Toast", 2), ToastRequest::Success("Success Toast", 2),
        ToastRequest::Error("Error Toast", 2), ToastRequest::Warning("Warning Toast", 2),
        ToastRequest::Info("Info Toast", 2)};
    int missing = 0;
    for (const ToastRequest& toast : toasts) {
        // Comparing the address with the start of the array picks out the first toast, so there is
        // no wait before it: five toasts take four pauses, 2 seconds in all. This works only while
        // the loop variable is a reference; a copy would have another address and the first toast
        // would wait too.
        if (&toast != toasts) co_await seconds(0.5);
        const int before = requestCount();
        popupManager->ShowToast(toast);
        missing += requestCount() == before;
    }
    check("Toast All Types Sequence", missing == 0, QString("%1 toasts did not show").arg(missing));
}

// Sends batches of one kind of popup, then leaves the overlay and the mixed case to coroutines
// because those need pauses.
void PopupTestManager::addPoolingTests() {
    m_family = "Pooling";
    add("TestPoolingToast", "Testing toast pooling...", [this] {
        // Ten toasts of 1 second are requested at once. What is checked is the number of requests,
        // so any reuse of popups has to be observed by other means.
        checkShown("Pooling Toast", 10, [&] {
            for (int n = 1; n <= 10; ++n)
                popupManager->ShowToast(ToastRequest(QString("Toast #%1").arg(n), 1));
        });
    });
    add("TestPoolingNotification", "Testing notification pooling...", [this] {
        checkShown("Pooling Notification", 5, [&] {
            for (int n = 1; n <= 5; ++n)
                popupManager->ShowNotification(
                    NotificationRequest(QString("Notification %1").arg(n), "Pooling test", 2));
        });
    });
    add("TestPoolingDialog", "Testing dialog pooling...", [this] {
        checkShown("Pooling Dialog", 3, [&] {
            for (int n = 1; n <= 3; ++n)
                popupManager->ShowDialog(DialogRequest(QString("Dialog %1").arg(n), "Pooling dialog test"));
        });
    });
    add("TestPoolingLoading", "Testing loading pooling behavior...",
        [this] { startRoutine(LoadingPoolingRoutine()); });
    add("TestPoolingMixed", "Testing mixed popup pooling...",
        [this] { startRoutine(MixedPoolingRoutine()); });
}

// Shows the overlay twice with half a second between the hide and the second show, so the second
// round starts after the first has been dismissed. Both rounds must be active right after their
// ShowLoading call; a miss in either fails the check.
Routine PopupTestManager::LoadingPoolingRoutine() {
    popupManager->ShowLoading("Loading 1");
    bool shown = popupManager->IsLoadingActive();
    co_await seconds(0.5);
    popupManager->HideLoading();
    co_await seconds(0.5);
    popupManager->ShowLoading("Loading 2");
    shown = shown && popupManager->IsLoadingActive();
    co_await seconds(0.5);
    popupManager->HideLoading();
    check("Pooling Loading", shown, "The loading overlay did not show each time");
}

Routine PopupTestManager::MixedPoolingRoutine() {
    int missing = 0;
    // Runs the given call and notes whether requestCount changed. Capturing by reference works
    // across the pauses because missing lives in the coroutine's frame. The waits stay outside,
    // since a co_await in here would make the lambda a coroutine of its own.
    const auto show = [&](auto&& request) {
        const int before = requestCount();
        request();
        missing += requestCount() == before;
    };
    // The three kinds follow each other 0.2 seconds apart, so the toast with its 1 second and the
    // notification with its 2 are still due to be up when the dialog is requested at 0.4.
    show([&] { popupManager->ShowToast(ToastRequest("Toast A", 1)); });
    co_await seconds(0.2);
    show([&] { popupManager->ShowNotification(NotificationRequest("Notif A", "Mixed pooling", 2)); });
    co_await seconds(0.2);
    show([&] { popupManager->ShowDialog(DialogRequest("Dialog A", "Mixed pooling dialog")); });
    co_await seconds(1);
    popupManager->HideLoading();
    check("Pooling Mixed", missing == 0, QString("%1 popups did not show").arg(missing));
}

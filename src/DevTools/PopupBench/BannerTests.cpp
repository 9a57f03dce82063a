/*
 * Adds the banner tests to the popup bench. The simple ones show banners through the popup manager
 * inside checkShown, and the queue test reads the manager's count itself. The test with a dialog
 * needs time to pass between its steps, so it runs as a routine. The handlers made by says let the
 * person at the bench see which banner was clicked or closed.
 */
#include "DevTools/PopupBench/PopupTestManager.h"

using host::Routine;
using host::seconds;

void PopupTestManager::addBannerTests() {
    m_family = "Banners";
    add("TestBannerBasic", "Testing basic banner...", [this] {
        checkShown("Banner Basic", 1,
                   [&] { popupManager->ShowBanner(testBannerImage, says("Banner clicked!")); });
    });
    add("TestBannerWithRequest", "Testing banner with request...", [this] {
        checkShown("Banner With Request", 1, [&] {
            popupManager->ShowBanner(BannerRequest::Create(testBannerImage)
                                         .WithOnClick(says("Banner action invoked"))
                                         .WithOnClose(says("Banner closed"))
                                         .CloseAfterClick(true));
        });
    });
    add("TestBannerQueue", "Testing banner queue...", [this] {
        // Of three banners one is shown and two wait, so the count should be 2. That holds only if
        // nothing is on screen or queued beforehand: a banner left open by an earlier test would
        // make it 3.
        for (int n = 1; n <= 3; ++n)
            popupManager->ShowBanner(testBannerImage, says(QString("Banner %1 clicked").arg(n)));
        const int queued = popupManager->BannerQueueCount();
        if (queued == 2)
            LogSuccess("Banner Queue (2 queued, 1 shown)");
        else
            LogFailure("Banner Queue", QString("Expected 2 queued, got %1").arg(queued));
    });
    add("TestBannerPriority", "Testing banner priority...", [this] {
        // The Low banner is asked for first, so plain order of arrival would also show it first.
        // The order itself is judged by whoever clicks the banners.
        checkShown("Banner Priority (check click order: Critical before Low)", 2, [&] {
            popupManager->ShowBanner(BannerRequest(testBannerImage)
                                         .SetOnClick(says("Low banner"))
                                         .SetPriority(PopupPriority::Low));
            popupManager->ShowBanner(BannerRequest(testBannerImage)
                                         .SetOnClick(says("Critical banner"))
                                         .SetPriority(PopupPriority::Critical));
        });
    });
    add("TestBannerDialogExclusion", "Testing banner/dialog mutual exclusion...",
        [this] { startRoutine(BannerDialogExclusionSequence()); });
}

// Checks that a banner waits while a dialog is up and appears once the dialog is closed. The
// pauses give popups time to open and close; a full run takes about 2.1 seconds, and other popups
// opened meanwhile would spoil the result.
Routine PopupTestManager::BannerDialogExclusionSequence() {
    // Starts from an empty screen, as a leftover dialog or banner would count in the checks below.
    popupManager->HideAllPopups();
    co_await seconds(0.7);
    popupManager->ShowAlert("Dialog", "A dialog is showing", "OK");
    co_await seconds(0.4);
    popupManager->ShowBanner(testBannerImage, says("Banner clicked"));
    co_await seconds(0.2);
    // Both halves are needed: with no dialog on screen, a missing banner would prove nothing about
    // waiting.
    if (popupManager->HasActiveBanner() || !popupManager->HasActiveDialog()) {
        LogFailure("Banner/Dialog Exclusion", "Banner should be queued while a dialog is active");
        // Clears up before leaving early, so that the next test doesn't begin with this one's
        // popups.
        popupManager->HideAllPopups();
        co_return;
    }
    Log("Banner correctly queued while dialog is active. Closing dialog...");
    popupManager->CloseCurrentDialog();
    co_await seconds(0.8);
    const bool banner = popupManager->HasActiveBanner(), dialog = popupManager->HasActiveDialog();
    // The banner must have come up by itself, since nothing asks for it again after the dialog is
    // closed.
    if (banner && !dialog)
        LogSuccess("Banner/Dialog Mutual Exclusion");
    else
        LogFailure("Banner/Dialog Exclusion",
                   QString("After closing dialog, banner should show (banner=%1, dialog=%2)")
                       .arg(banner ? "True" : "False", dialog ? "True" : "False"));
    // Runs after success and failure alike, so the banner doesn't stay for the next test.
    popupManager->CloseCurrentBanner();
}

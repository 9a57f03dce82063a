/*
 * Reaches the panels of other features through UiManager by their type. The calls that show a
 * panel check first that it is registered, and otherwise leave the user with a toast; showAndWait
 * passes over a missing one silently.
 */
#include "UI/Pages/Neighbours.h"

#include "UI/Popups/PopupManager.h"

QCoro::Task<> neighbours::showAndWait(PanelType type, host::CancellationToken token) {
    UiManager* panels = UiManager::Instance();
    auto* awaited = panels ? panels->panel<AwaitedPanel>(type) : nullptr;
    if (!awaited) co_return;
    const host::Completion<> done;
    // Set before the panel is shown, so that one that finishes at once is not missed. The callback
    // holds its own copy of the completion, which must stay tied to the one awaited below.
    awaited->setDoneCallback([done] { done.complete(); });
    panels->ShowPanelOnThisPanel(type);
    co_await done.wait(token);
}

bool neighbours::isThere(PanelType type) {
    const UiManager* panels = UiManager::Instance();
    if (panels && panels->PanelDictionary.value(type)) return true;
    tellMissing();
    return false;
}

bool neighbours::show(PanelType type) {
    if (!isThere(type)) return false;
    UiManager::Instance()->ShowPanel(type);
    return true;
}

bool neighbours::showOnTop(PanelType type) {
    // A missing panel has already been reported by isThere, and the second call is then skipped.
    return isThere(type) && UiManager::Instance()->ShowPanelOnThisPanel(type);
}

void neighbours::tellMissing() {
    PopupManager::Instance()->ShowInfoToast(
        "این بخش در این نسخه نیست. برنامه را به‌روز کن");
}

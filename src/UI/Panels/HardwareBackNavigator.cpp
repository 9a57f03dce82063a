/*
 * Offers a press of the back key to one layer of the screen after the other, from the top down,
 * and stops at the first that takes or blocks it. An active lock panel, a loading popup or a
 * dialog swallows the key, while a banner or the side menu is closed by it. Only then are the
 * overlay handlers asked, and last the front-most shown panel.
 */
#include "UI/Panels/HardwareBackNavigator.h"

#include "Core/App/VelkManager.h"
#include "Host/Input/Input.h"
#include "Host/Scene/Scenes.h"
#include "UI/Panels/UiManager.h"

#include <algorithm>

void HardwareBackNavigator::Tick(UiManager* manager) {
    if (!manager || !WasBackPressed() || IsLobbyUiHidden()) return;
    if (manager->lockPanel && manager->lockPanel->isActive()) return;

    if (auto* popups = host::Scenes::instance()->find<PopupBackGate>()) {
        if (popups->IsLoadingActive() || popups->HasActiveDialog()) return;
        if (popups->HasActiveBanner()) {
            popups->CloseCurrentBanner();
            return;
        }
    }
    if (manager->SideMain && manager->SideMain->isActive()) {
        manager->SideMain->setActive(false);
        return;
    }
    if (TryOverlayHandlers()) return;
    PanelBase* panel = FindTopmostHardwareBackPanel(manager);
    if (panel && panel->TryHandleHardwareBack()) manager->ActivePanel = panel;
}

bool HardwareBackNavigator::TryOverlayHandlers() {
    auto handlers = host::Scenes::instance()->findAll<IHardwareBackHandler>();
    // Handlers with an equal backOrder keep the order in which they were found. The any_of below
    // stops at the first that consumes the key, so later ones are not asked.
    std::stable_sort(handlers.begin(), handlers.end(),
                     [](const auto* a, const auto* b) { return a->backOrder() < b->backOrder(); });
    return std::any_of(handlers.begin(), handlers.end(),
                       [](IHardwareBackHandler* handler) { return handler->TryHandleHardwareBack(); });
}

PanelBase* HardwareBackNavigator::FindTopmostHardwareBackPanel(UiManager* manager) {
    QList<PanelBase*> candidates;
    for (const auto& entry : std::as_const(manager->Panels))
        if (entry.panel && entry.panel->SupportsHardwareBack() && entry.panel->isShown())
            candidates.append(entry.panel);
    // the main menu gets the key only when nothing else can
    const auto isMenu = [](const PanelBase* panel) { return panel->typePanel == PanelType::PanelMainMenu20; };
    // With the menu and a room shown, the menu is dropped; with the menu alone, it stays.
    if (!std::all_of(candidates.begin(), candidates.end(), isMenu)) candidates.removeIf(isMenu);

    PanelBase* front = nullptr;
    // The >= lets the later entry of Panels win a tie.
    for (PanelBase* panel : std::as_const(candidates))
        if (!front || GetFrontmostScore(panel) >= GetFrontmostScore(front)) front = panel;
    return front;
}

qint64 HardwareBackNavigator::GetFrontmostScore(PanelBase* panel) {
    // the nearest item with a stacking order of its own stands for the panel's canvas
    qint64 order = 0, depth = 0;
    for (const QQuickItem* item = panel->object(); item; item = item->parentItem()) {
        // The z is cut to a whole number, so 0.5 counts as 0 and the search goes on to the parent.
        if (order == 0) order = qint64(item->z());
        ++depth;
    }
    // Order 2, depth 5 and sibling 3 give 2005003. Depth and sibling index must stay below 1000,
    // or they spill into the rank above.
    return order * 1000000 + depth * 1000 + panel->object()->siblingIndex();
}

bool HardwareBackNavigator::WasBackPressed() {
    const host::Input* input = host::Input::instance();
    return input && input->wentDown(Qt::Key_Escape);
}

bool HardwareBackNavigator::IsLobbyUiHidden() {
    const VelkManager* root = VelkManager::Instance();
    // If a link of this chain is missing, the lobby counts as visible and the key still works.
    return root && root->SceneManage && root->SceneManage->UIRootObject &&
           !root->SceneManage->UIRootObject->isActive();
}

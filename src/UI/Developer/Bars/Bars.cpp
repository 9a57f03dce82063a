/*
 * Backs three bars of the older pages: one opens panels, one shows who is signed in and toggles
 * the side menu of its area, one shows a chosen side menu. Panels are reached through
 * UiManager::Instance() at the moment of the call, and a missing instance makes the call do
 * nothing. TopPanel caches what it displays, so a page sees new user data only after SetHomeUI or
 * SetImageProfile has run again.
 */
#include "UI/Developer/Bars/Bars.h"

#include "Core/App/VelkManager.h"
#include "UI/Panels/UiManager.h"

static void show(PanelType panel) {
    if (UiManager* panels = UiManager::Instance()) panels->ShowPanel(panel);
}

void BottomPanel::ShowPanelChoseGame() {
    // The stack is cleared before the main menu is shown, so GoBack can't return to pages from
    // before it.
    if (UiManager* panels = UiManager::Instance()) panels->ClearStack();
    show(PanelType::PanelMainMenu20);
}
void BottomPanel::ShowPanelStore() { show(PanelType::Store); }
void BottomPanel::ShowPanelPeople() { show(PanelType::People); }
void BottomPanel::ShowPanelChat() { show(PanelType::ChatRoom); }

void TopPanel::GoBack() {
    if (UiManager* panels = UiManager::Instance()) panels->GoBack();
}

void TopPanel::HandelSideBar() {
    const UiManager* panels = UiManager::Instance();
    if (!panels) return;
    host::SceneObject* menu = showSidePanel == PanelType::PanelViewProfile  ? panels->sideProfileUser
                              : showSidePanel == PanelType::PanelMainMenu20 ? panels->SideMain
                                                                            : nullptr;
    if (menu) menu->setActive(!menu->activeSelf());
}

void TopPanel::SetLayout(int layoutInedx) {
    // Any other value selects the plain form, and nothing here switches it back.
    if (layoutInedx == 0) return;
    m_isBasic = true;
    emit changed();
}

void TopPanel::SetHomeUI() {
    const VelkManager* root = VelkManager::Instance();
    // With nobody signed in, the names from the last call stay, yet the bar is still shown.
    if (root && root->userData->user) {
        m_username = root->userData->user->Username;
        m_name = root->userData->user->Name;
    }
    object()->setActive(true);
    emit changed();
}

void TopPanel::SetImageProfile() {
    if (const VelkManager* root = VelkManager::Instance()) m_user = root->userData->user;
    emit changed();
}

void ButtonSideMenu::SetMenu(PanelType typeSideMenuButton) {
    if (typeSideMenuButton == PanelType::PanelMainMenu20) SelectedPrefab = SideMainPage;
    if (typeSideMenuButton == PanelType::PanelEditProfile) SelectedPrefab = SideEditProfile;
    if (typeSideMenuButton == PanelType::People) SelectedPrefab = SideFriend;
}

void ButtonSideMenu::ShowActivePanel() {
    if (SelectedPrefab) SelectedPrefab->setActive(true);
}

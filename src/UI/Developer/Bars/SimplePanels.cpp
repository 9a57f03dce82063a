/*
 * Implements the simple panels: switching between pages, wiring the home page to its side menu,
 * and showing the active game's name. PagedPanel keeps at most one page active by hiding all of
 * them before it shows one.
 */
#include "UI/Developer/Bars/SimplePanels.h"

#include "Analytics/AnalyticsManager.h"
#include "Core/App/VelkManager.h"
#include "Storage/GamesManager.h"

void PagedPanel::HideAllPanels() {
    for (host::SceneObject* page : std::as_const(pages))
        page->setActive(false);
}

void PagedPanel::showOnly(int index) {
    // Tested before anything is hidden, so a bad index leaves the current page visible.
    if (index < 0 || index >= pages.size()) return;
    HideAllPanels();
    pages[index]->setActive(true);
}

void PanelHome::onShown() {
    if (!uiManager) return;
    if (m_sideMain) {
        uiManager->setSideMain(m_sideMain->object());
        // The menu starts closed each time the home page is shown, even if it was left open.
        m_sideMain->object()->setActive(false);
        m_sideMain->InitSidePanel(uiManager);
    }
    uiManager->DefaultHomePage();
}

void PanelHome::ExitGame() {
    for (const char* event : {"SocialNetwork:PanelMain:BtnExitGame", "SocialNetworkStart", "VelkGameStart",
                              "SocialNetworkEnd", "VelkGameEnd"})
        AnalyticsManager::LogEvent(event);
}

void PanelAchivement::InitPanel(UiManager* manager) {
    PanelBase::InitPanel(manager);
    // Set after the base has run, so this value is the one that stands.
    typePanel = PanelType::Achivement;
}

void PanelPeopel::InitPanel(UiManager* manager) {
    PanelBase::InitPanel(manager);
    typePanel = PanelType::People;
}

void PanelTopGame::onShown() {
    const VelkManager* root = VelkManager::Instance();
    // Without an active game the previous name is kept and no change is signalled.
    if (!root || !root->gamesManager || !root->gamesManager->ActiveGame) return;
    m_gameName = root->gamesManager->ActiveGame->Name;
    emit changed();
}

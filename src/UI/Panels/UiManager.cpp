/*
 * Keeps the lobby's panels in a table by key and decides which of them are active. On creation it
 * takes the list it was given, or searches the scene for one, and InitializeUi then registers the
 * panels, hides them and shows the first. After that, ShowPanel replaces what is visible and
 * ShowPanelOnThisPanel adds to it. Neither of them writes to stateHistory, which GoBack reads.
 * Every frame the back key is handed to HardwareBackNavigator.
 */
#include "UI/Panels/UiManager.h"

#include "Core/App/VelkLocalization.h"
#include "Logging/VelkLog.h"
#include "UI/Panels/HardwareBackNavigator.h"

#include <QQuickWindow>

static host::Ref<UiManager> theUiManager;

UiManager* UiManager::Instance() { return theUiManager; }

void UiManager::onCreated() {
    // An instance that does not get the claim stops here and touches no panel.
    if (!claimSingleton(theUiManager, this)) return;
    object()->survivesSceneLoads = true;
    if (Panels.isEmpty()) findPanels();
    InitializeUi();
}

void UiManager::findPanels() {
    const host::SceneObject* root = object();
    // Climbs to the topmost object first, so that panels outside the manager's own branch are
    // found too.
    while (root->parentObject())
        root = root->parentObject();
    const auto found = root->componentsInChildren<PanelBase>(true);
    setPanelList(QList<PanelBase*>(found.begin(), found.end()));
}

void UiManager::onStarted() {
    // HardwareBackNavigator ignores the back key while the lock is active, so it must not stay on
    // from the start.
    if (lockPanel) lockPanel->setActive(false);
}

void UiManager::onFrame() { HardwareBackNavigator::Tick(this); }

void UiManager::onPause(bool paused) {
    if (paused) return;
    // The system may have dropped what was drawn
    if (QQuickWindow* window = object()->window()) window->update();
    VelkLog::Log("force redraw !");
}

QList<PanelBase*> UiManager::panelList() const {
    QList<PanelBase*> panels;
    for (const PanelEntry& entry : Panels)
        panels.append(entry.panel);
    return panels;
}

void UiManager::setPanelList(const QList<PanelBase*>& panels) {
    Panels.clear();
    for (PanelBase* panel : panels) {
        QString name = panel ? panel->object()->objectName() : QString();
        // Without an object name the key's name stands in, so a panel with typePanel 20 is logged
        // as "PanelMainMenu20".
        if (panel && name.isEmpty()) name = PanelTypes::name(panel->typePanel);
        Panels.append({panel, name});
    }
}

void UiManager::InitializeUi() {
    // With ShowData, the user that was handed over before is kept.
    if (TypeOpenPanel == TypeOpenPanelEnum::ViewCurrentPlayer) user.reset();
    PanelDictionary.clear();
    if (Panels.isEmpty()) VelkLog::Error("[UiManager] Panels array is null");
    // Walks a copy, so a panel that changes the list from InitPanel does not disturb the loop.
    for (const PanelEntry& entry : QList(Panels)) {
        PanelBase* panel = entry.panel;
        if (!panel) {
            VelkLog::Warning("[UiManager] Null entry detected in Panels array");
            continue;
        }
        // Runs for a duplicate as well. The first panel in the list keeps the key, and the later
        // one cannot be opened by it.
        panel->InitPanel(this);
        if (PanelDictionary.contains(panel->typePanel))
            VelkLog::Warning("[UiManager] Duplicate panel key found: " + PanelTypes::name(panel->typePanel) +
                             " (skipping)");
        else
            PanelDictionary.insert(panel->typePanel, panel);
    }
    // Sent when the table is full but before a panel is shown, so listeners can already look
    // panels up by key.
    emit initialized();
    HideAllPanels();
    if (FirstShowingPanel == PanelType::None || !PanelDictionary.contains(FirstShowingPanel)) {
        VelkLog::Error("[UiManager] FirstShowingPanel (" + PanelTypes::name(FirstShowingPanel) +
                       ") not found. Falling back.");
        // Overwrites the setting itself, so the next InitializeUi starts with the main menu too.
        FirstShowingPanel = PanelType::PanelMainMenu20;
        if (!PanelDictionary.contains(FirstShowingPanel)) {
            VelkLog::Error("[UiManager] CRITICAL: Main menu panel not found.");
            return;
        }
    }
    ShowPanel(FirstShowingPanel);
}

void UiManager::HideAllPanels() {
    if (Panels.isEmpty()) VelkLog::Warning("[UiManager] Panels array is null in HideAllPanels");
    for (const PanelEntry& entry : QList(Panels)) {
        if (entry.panel)
            entry.panel->object()->setActive(false);
        else if (!entry.name.isEmpty())
            VelkLog::Warning("[UiManager] Panel gameObject is null: " + entry.name);
    }
}

// Returns null both for an unknown key and for a panel that is gone, so callers need a single
// check. goneText ends the log message of the second case.
PanelBase* UiManager::registered(PanelType type, const char* goneText) {
    const auto found = PanelDictionary.constFind(type);
    if (found == PanelDictionary.constEnd()) {
        VelkLog::Error("[UiManager] Panel " + PanelTypes::name(type) + " not found in dictionary");
        return nullptr;
    }
    if (!found->get()) VelkLog::Error("[UiManager] Panel " + PanelTypes::name(type) + goneText);
    return found->get();
}

void UiManager::ShowPanel(PanelType typePanel, bool, int) {
    // An unknown key hides nothing, so the screen stays as it was.
    if (PanelDictionary.contains(typePanel)) HideAllPanels();
    PanelBase* panel = registered(typePanel, " exists in dictionary but is null");
    if (!panel) return;
    ActivePanel = panel;
    panel->object()->setActive(true);
}

bool UiManager::ShowPanelOnThisPanel(PanelType typePanel) {
    PanelBase* panel = registered(typePanel, " exists but is null");
    if (!panel) return false;
    ActivePanel = panel;
    panel->object()->setActive(true);
    return true;
}

void UiManager::GoBack() {
    // The top entry stands for the current panel. With main menu and room on the stack, the room
    // is popped and the menu shown, which stays on the stack as the new current one. With fewer
    // than two entries the main menu is shown and the stack is left alone.
    if (stateHistory.size() >= 2) {
        stateHistory.pop();
        ShowPanel(stateHistory.top());
    } else {
        ShowPanel(PanelType::PanelMainMenu20);
    }
}

void UiManager::DefaultHomePage() {
    stateHistory.clear();
    stateHistory.push(PanelType::PanelMainMenu20);
}

void UiManager::HideAllRoomPanels() {
    // A key that is not registered yields an empty reference and is skipped. ActivePanel is left
    // as it is.
    for (const PanelType type : {PanelType::PanelRoom100, PanelType::PanelRunningGame110,
                                 PanelType::PanelCreateRoom101, PanelType::PanelPresentRoom103})
        if (PanelBase* panel = PanelDictionary.value(type)) panel->object()->setActive(false);
}

QString UiManager::Translate(const QString& tabel, const QString& textForTranslate) const {
    return VelkLocalization::Translate(tabel, textForTranslate);
}

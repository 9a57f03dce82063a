#pragma once

#include "UI/Panels/UiManager.h"

namespace lobby {

//! Hides a panel and makes another visible in its place, outside the history of panels. Where the other one
//! is missing, the main menu comes.
inline void changePanel(PanelBase& from, PanelType to) {
    UiManager* panels = UiManager::Instance();
    from.object()->setActive(false);
    if (panels->PanelDictionary.value(to))
        panels->ShowPanelOnThisPanel(to);
    else
        panels->ShowPanel(PanelType::PanelMainMenu20);
}

} // namespace lobby

#include "DevTools/Aids/DeveloperLists.h"

#include <algorithm>

namespace {

//! Many panels only hide themselves, since they count on the page that they were opened from.
class MenuAfterwards : public host::SceneComponent {
protected:
    void onLateFrame() override {
        UiManager* manager = UiManager::Instance();
        const auto isOpen = [](const auto& panel) { return panel && panel->object()->activeSelf(); };
        const bool isAtTable = host::Scenes::instance()->count() > 1;
        if (!isAtTable && std::ranges::none_of(manager->PanelDictionary, isOpen)) manager->ShowMainMenu();
        if (isOpen(manager->mainMenu())) remove();
    }
};

} // namespace

void DeveloperLists::showPanel(const QString& name) {
    UiManager* manager = UiManager::Instance();
    if (!manager) return;
    manager->ShowPanel(valueOf<PanelType>(name));
    if (!manager->object()->component<MenuAfterwards>()) manager->object()->add<MenuAfterwards>();
}

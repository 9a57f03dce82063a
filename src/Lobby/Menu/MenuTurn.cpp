#include "Lobby/Menu/MenuTurn.h"

#include "Host/Frame/FrameLoop.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "UI/Pages/InSight.h"
#include "UI/Pages/Neighbours.h"

#include <algorithm>

static std::vector<const MenuTurn*> s_row;

static const MainMenuPanel* mainMenu() {
    const UiManager* panels = UiManager::Instance();
    return panels ? panels->panel<MainMenuPanel>(PanelType::PanelMainMenu20) : nullptr;
}

static bool isMenuInSight() {
    const MainMenuPanel* menu = mainMenu();
    if (!menu || !menu->isShown() || host::Scenes::instance()->count() > 1) return false;
    if (menu->isMenuOpen() || menu->isDailyRewardOpen() || menu->isInboxOpen()) return false;
    // The panel of the rating is always there, and covers the menu only while it asks
    const auto isOtherPage = [menu](const PanelBase* panel) {
        return panel && panel != menu && panel->isShown() && panel->typePanel != PanelType::PopupRateUs23;
    };
    if (std::ranges::any_of(UiManager::Instance()->panelList(), isOtherPage)) return false;
    if (const auto* match = neighbours::find<MatchHooks>(); match && match->isOpen()) return false;
    return isInSight(menu->object());
}

MenuTurn::MenuTurn(Kind kind, std::function<bool()> isReady) : m_kind(kind), m_isReady(std::move(isReady)) {
    s_row.push_back(this);
}

MenuTurn::~MenuTurn() { std::erase(s_row, this); }

bool MenuTurn::isReady() const {
    if (m_kind == DailyPrize || m_kind == Welcome || m_kind == LotteryBanner) {
        const MainMenuPanel* menu = mainMenu();
        if (!menu || menu->currentTab() != MainMenuPanel::Games) return false;
    }
    return !m_isReady || m_isReady();
}

bool MenuTurn::isNext() const {
    const auto isAhead = [this](const MenuTurn* other) { return other->m_kind < m_kind && other->isReady(); };
    return isReady() && std::ranges::none_of(s_row, isAhead) && isMenuInSight();
}

host::Routine MenuTurn::comes(double calmSeconds) const {
    const host::FrameClock& clock = host::FrameLoop::instance()->clock();
    double calmSince = clock.unscaledTime();
    while (true) {
        if (!isNext())
            calmSince = clock.unscaledTime();
        else if (clock.unscaledTime() - calmSince >= calmSeconds && !isUserTouching())
            co_return;
        co_await host::nextFrame();
    }
}

host::Routine MenuTurn::tutorial(Kind kind, QString id, double calmSeconds) {
    auto* tutorials = neighbours::find<TutorialHooks>();
    if (!tutorials || tutorials->IsTutorialCompleted(id)) co_return;
    const MenuTurn turn(kind);
    co_await turn.comes(calmSeconds);
    tutorials->StartTutorial(id);
}

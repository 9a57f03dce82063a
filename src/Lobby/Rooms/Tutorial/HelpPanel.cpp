/*
 * Collects the server's games afresh whenever the panel is shown, keeping those with a Farsi name
 * and one record for each Name. The index given to ShowTutorial counts into the same m_games that
 * games() lists, so the two must keep one order.
 */
#include "Lobby/Rooms/Tutorial/HelpPanel.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/Helper.h"
#include "Storage/GamesManager.h"
#include "UI/Pages/Neighbours.h"

#include <algorithm>

void HelpPanel::onShown() {
    m_games.clear();
    for (const auto& game : VelkManager::Instance()->userData->ServerGames) {
        const auto isSame = [&](const auto& other) { return other->Name == game->Name; };
        // The null check has to come first, since isSame reads game->Name.
        if (game && !Helper::GetFarsiGameName(game->Id).isEmpty() && std::ranges::none_of(m_games, isSame))
            m_games.append(game);
    }
    emit changed();
}

QVariantList HelpPanel::games() const {
    QVariantList list;
    for (const auto& game : m_games)
        list.append(QVariantMap{{QStringLiteral("name"), Helper::GetFarsiGameName(game->Id)},
                                {QStringLiteral("icon"), game->Icon}});
    return list;
}

void HelpPanel::BackButtonClick() { neighbours::show(PanelType::Panel_Setting); }

void HelpPanel::ShowTutorial(int index) {
    if (index < 0 || index >= m_games.size()) return;
    VelkManager::Instance()->gamesManager->ActiveGame = m_games[index];
    neighbours::showOnTop(PanelType::PanelTutorial80);
}

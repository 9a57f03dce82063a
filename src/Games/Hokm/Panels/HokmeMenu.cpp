/*
 * Collects the tricks of a round as entries for the panel. Offline they come straight from the
 * rules model's history; online, opening the panel sends a request and the tricks are added when
 * the answer arrives. The number of entries already held marks where to go on, so the list must be
 * cleared before a new round.
 */
#include "Games/Hokm/Panels/HokmeMenu.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"

using gamelogic::HokmeLogic;

using hokm::manager;

void HokmeMenu::HistoryPanelActivity(bool active) {
    object()->setActive(active);
    if (!manager().isOnline())
        CreateMatch(manager().server->Histories);
    else if (active)
        manager().network->GetHistoryRequest();
}

void HokmeMenu::CreateMatch(const QList<gamelogic::HokmeLogicHistoryMatch>& list_historymatch) {
    const qsizetype count = std::min<qsizetype>(list_historymatch.size(), HokmeLogic::HandSize);
    // With three tricks shown and five in the list, only entries 3 and 4 are added.
    for (qsizetype i = m_tricks.size(); i < count; ++i)
        CreateMatch(list_historymatch[i]);
}

void HokmeMenu::CreateMatch(const gamelogic::HokmeLogicHistoryMatch& historymatch) {
    const int cards[] = {historymatch.Player_0_CardIndex, historymatch.Player_1_CardIndex,
                         historymatch.Player_2_CardIndex, historymatch.Player_3_CardIndex};
    // The faces are ordered by place on the screen, not by chair. A chair without a valid card
    // leaves an empty text at its place.
    QStringList faces(HokmeLogic::Chairs);
    for (int chair = 0; chair < HokmeLogic::Chairs; ++chair)
        if (HokmeLogic::IsCard(cards[chair]))
            faces[manager().placeOf(chair)] = manager().PassoreCards[size_t(cards[chair])]->face;
    m_tricks.append(QVariantMap{{QStringLiteral("cards"), faces},
                                {QStringLiteral("starter"), manager().placeOf(historymatch.starter)},
                                {QStringLiteral("winner"), manager().placeOf(historymatch.winner)}});
    emit changed();
}

void HokmeMenu::ClearHistory() { set(m_tricks, {}); }

bool HokmeMenu::TryHandleHardwareBack() {
    // False leaves the key to other handlers; only a panel that is shown uses it up.
    if (!isShown()) return false;
    HistoryPanelActivity(false);
    return true;
}

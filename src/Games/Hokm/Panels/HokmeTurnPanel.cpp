#include "Games/Hokm/Panels/HokmeTurnPanel.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/Panels/HokmeMenu.h"
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"
#include "Games/Kit/Table.h"

int HokmeTurnPanel::firstKing() const {
    if (!hokm::table().isOnline()) return hokm::table().server->PostTurnTime();
    if (hokm::table().network->King >= 0) return hokm::table().network->King;
    return hokm::table().starterSeat();
}

void HokmeTurnPanel::onStarted() { Spin(firstKing()); }

void HokmeTurnPanel::IndexPlus() {
    Table::logEvent(":SelectPlayer:End");
    if (hokm::table().isOnline() && !hokm::table().isViewer() && !hokm::table().network->IsRestart)
        hokm::table().network->SendReady();
    StartArrow::onStopped();
}

void HokmeTurnPanel::begin(int) {
    Table::logEvent(hokm::table().isOnline() ? ":Game:Online:Start" : ":Game:Offline:Start");
    NextMatchKing(hokm::table().isOnline());
}

void HokmeTurnPanel::CrownKing() {
    Player_Index = firstKing();
    King = hokm::table().PlayerOn(Player_Index);
    hokm::table().StarterPlayer = King;
    hokm::table().HokmeKing = King->index % 2 == 0 ? HokmeManager::king::team1 : HokmeManager::king::team2;
    hokm::table().PlayerTurnIndex = King->index;
    HokmeWaittingForPickHokme& waiting = *hokm::table().hokmewaittingforpickhokme;
    const auto user = hokm::table().userOn(King->index);
    waiting.KingName = user ? user->Name : QString();
    waiting.set(waiting.King, King->place);
    hokm::table().RestartKingIcon();
    hokm::table().MoveCrown(*King);
}

void HokmeTurnPanel::indexPlus() { Player_Index = (Player_Index + 1) % gamelogic::HokmeLogic::Chairs; }

void HokmeTurnPanel::NextMatchKing(bool OnKingLoose) {
    hokm::table().menu->ClearHistory();
    HokmeWaittingForPickHokme& waiting = *hokm::table().hokmewaittingforpickhokme;
    CrownKing();
    if (!hokm::table().isOnline()) {
        hokm::table().SetPlayersCard(5);
        waiting.Ask(King->index == 0);
        hokm::table().bots[size_t(King->place)].PickHokme();
    }
    if (OnKingLoose || !hokm::table().isOnline()) waiting.OnHokme();
    waiting.object()->setActive(true);
    if (++m_currentRound <= 3)
        Table::logEvent(qPrintable(QStringLiteral("%1%2")
                                       .arg(hokm::table().isOnline() ? QStringLiteral(":Game:Online:Round")
                                                                     : QStringLiteral(":Game:Offline:Round"))
                                       .arg(m_currentRound)));
    object()->setActive(false);
}

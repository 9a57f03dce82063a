#include "Games/Hokm/Panels/HokmeTurnPanel.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/Panels/HokmeMenu.h"
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"
#include "Games/Kit/Table.h"

static HokmeManager& head() { return *HokmeManager::_head; }

int HokmeTurnPanel::firstKing() const {
    if (!head().isOnline()) return head().server->PostTurnTime();
    if (head().network->King >= 0) return head().network->King;
    return head().starterSeat();
}

void HokmeTurnPanel::onStarted() { Spin(firstKing()); }

void HokmeTurnPanel::IndexPlus() {
    Table::logEvent(":SelectPlayer:End");
    if (head().isOnline() && !head().isViewer() && !head().network->IsRestart) head().network->SendReady();
    StartArrow::onStopped();
}

void HokmeTurnPanel::begin(int) {
    Table::logEvent(head().isOnline() ? ":Game:Online:Start" : ":Game:Offline:Start");
    NextMatchKing(head().isOnline());
}

void HokmeTurnPanel::CrownKing() {
    King = head().PlayerOn(firstKing());
    head().StarterPlayer = King;
    head().HokmeKing = King->index % 2 == 0 ? HokmeManager::king::team1 : HokmeManager::king::team2;
    head().PlayerTurnIndex = King->index;
    HokmeWaittingForPickHokme& waiting = *head().hokmewaittingforpickhokme;
    const auto user = head().userOn(King->index);
    waiting.KingName = user ? user->Name : QString();
    waiting.set(waiting.King, King->place);
    head().RestartKingIcon();
    head().MoveCrown(*King);
}

void HokmeTurnPanel::NextMatchKing(bool OnKingLoose) {
    head().menu->ClearHistory();
    HokmeWaittingForPickHokme& waiting = *head().hokmewaittingforpickhokme;
    CrownKing();
    if (!head().isOnline()) {
        head().SetPlayersCard(5);
        waiting.Ask(King->index == 0);
        head().bots[size_t(King->place)].PickHokme();
    }
    if (OnKingLoose || !head().isOnline()) waiting.OnHokme();
    waiting.object()->setActive(true);
    if (++m_currentRound <= 3)
        Table::logEvent(qPrintable(QStringLiteral("%1%2")
                                       .arg(head().isOnline() ? QStringLiteral(":Game:Online:Round")
                                                              : QStringLiteral(":Game:Offline:Round"))
                                       .arg(m_currentRound)));
    object()->setActive(false);
}

/*
 * Leads from the arrow's spin to the choice of the trump. The arrow turns to firstKing(); when it
 * stops, IndexPlus() reports the player ready online, and begin() opens the first round through
 * NextMatchKing(). Later rounds enter there directly. CrownKing() sets the king that the rest of
 * NextMatchKing() relies on, so it runs before the question and the bot.
 */
#include "Games/Hokm/Panels/HokmeTurnPanel.h"

#include "GameLogic/Hokm/HokmeLogic.h"
#include "Games/Hokm/HokmeManager.h"
#include "Games/Hokm/HokmeNetwork.h"
#include "Games/Hokm/HokmePlayer.h"
#include "Games/Hokm/Panels/HokmeMenu.h"
#include "Games/Hokm/Panels/HokmeWaittingForPickHokme.h"
#include "Games/Kit/Table.h"

// Offline the rules model names the king. Online the server's king counts once it is known, that
// is from 0 up; until then the starter seat stands in.
int HokmeTurnPanel::firstKing() const {
    if (!hokm::manager().isOnline()) return hokm::manager().server->PostTurnTime();
    if (hokm::manager().network->King >= 0) return hokm::manager().network->King;
    return hokm::manager().starterSeat();
}

void HokmeTurnPanel::onStarted() { Spin(firstKing()); }

void HokmeTurnPanel::IndexPlus() {
    Table::logEvent(":SelectPlayer:End");
    // Those who watch send nothing, and neither does a user for whom a round has already been set
    // up.
    if (hokm::manager().isOnline() && !hokm::manager().isViewer() && !hokm::manager().network->IsRestart)
        hokm::manager().network->SendReady();
    StartArrow::onStopped();
}

void HokmeTurnPanel::begin(int) {
    Table::logEvent(hokm::manager().isOnline() ? ":Game:Online:Start" : ":Game:Offline:Start");
    NextMatchKing(hokm::manager().isOnline());
}

void HokmeTurnPanel::CrownKing() {
    Player_Index = firstKing();
    King = hokm::manager().PlayerOn(Player_Index);
    hokm::manager().StarterPlayer = King;
    // Chairs 0 and 2 are team1, chairs 1 and 3 team2.
    hokm::manager().HokmeKing = King->index % 2 == 0 ? HokmeManager::king::team1 : HokmeManager::king::team2;
    hokm::manager().PlayerTurnIndex = King->index;
    HokmeWaittingForPickHokme& waiting = *hokm::manager().hokmewaittingforpickhokme;
    const auto user = hokm::manager().userOn(King->index);
    waiting.KingName = user ? user->Name : QString();
    waiting.set(waiting.King, King->place);
    hokm::manager().RestartKingIcon();
    hokm::manager().MoveCrown(*King);
}

// After the last chair it goes on with chair 0.
void HokmeTurnPanel::indexPlus() { Player_Index = (Player_Index + 1) % gamelogic::HokmeLogic::Chairs; }

void HokmeTurnPanel::NextMatchKing(bool OnKingLoose) {
    // The menu adds tricks from its own count on, so the old ones have to go before the new round
    // brings its first.
    hokm::manager().menu->ClearHistory();
    HokmeWaittingForPickHokme& waiting = *hokm::manager().hokmewaittingforpickhokme;
    CrownKing();
    if (!hokm::manager().isOnline()) {
        hokm::manager().SetPlayersCard(5);
        waiting.Ask(King->index == 0);
        // Bots are kept by place, not by chair. One whose Power is off does nothing here.
        hokm::manager().bots[size_t(King->place)].PickHokme();
    }
    if (OnKingLoose || !hokm::manager().isOnline()) waiting.OnHokme();
    waiting.object()->setActive(true);
    // Only the first three rounds are logged; the counter runs on.
    if (++m_currentRound <= 3)
        Table::logEvent(
            qPrintable(QStringLiteral("%1%2")
                           .arg(hokm::manager().isOnline() ? QStringLiteral(":Game:Online:Round")
                                                           : QStringLiteral(":Game:Offline:Round"))
                           .arg(m_currentRound)));
    object()->setActive(false);
}

/*
 * Handles a Douve from the request to the answer. The player's buttons mostly just send messages,
 * while DouveRequest() and DouveResponse() change the state at the table. DouveTurn tells which
 * player may ask next, and it passes to the other side with each request.
 */
#include "Games/Backgammon/Panels/backgamon_Douve.h"

#include "Games/Backgammon/backgamon_manager.h"
#include "Games/Backgammon/backgamon_network.h"
#include "Games/Backgammon/backgamon_player.h"

using backgammon::manager;

void backgamon_Douve::ClickDouve() {
    m_canDecide = true;
    Panel_Applicant = true;
    emit changed();
}

void backgamon_Douve::SendDouve() { manager().network->SendDouve(); }
void backgamon_Douve::CancelDouve() { set(Panel_Applicant, false); }
void backgamon_Douve::AcceptDouve() { manager().network->AcceptDouve(); }
void backgamon_Douve::RejectDouve() { manager().network->RejectDouve(); }

bool backgamon_Douve::DouveRequest(int player_index) {
    backgamon_player* player = manager().players[player_index];
    // Refused when the player has no right to ask or when a request is still open.
    if (!player->DouveTurn || DouveActivity) return false;
    Applicant = player;
    Answerer = manager().players[1 - player_index];
    Applicant->DouveTurn = false;
    Answerer->DouveTurn = true;
    DouveActivity = true;
    Douve_btn = false; // one at a time
    Panel_Answerer = Answerer->present == manager().MyPresent;
    Panel_Applicant = Applicant->present == manager().MyPresent;
    // The applicant sees the panel but can only wait, unlike in ClickDouve(), where the choice is
    // still open.
    m_canDecide = !Panel_Applicant;
    emit changed();
    return true;
}

bool backgamon_Douve::DouveResponse(bool accept) {
    hidePanels();
    if (DouveActivity && accept) {
        DouveActivity = false;
        Applicant->SetDouve(false, Coefficient);
        Answerer->SetDouve(true, Coefficient);
        Douve_Activity();
    }
    return accept;
}

void backgamon_Douve::Douve_Activity() {
    hidePanels();
    const backgamon_player& player = manager().CurrentPlayer();
    // With a MaximomRound of 5 and a score of 3, a Coefficient of 1 still shows the button, but 2
    // doesn't.
    Douve_btn =
        player.DouveTurn && manager().isYourTurn() && Coefficient < manager().MaximomRound - player.Score;
    emit changed();
}

void backgamon_Douve::ResetDouve() {
    Coefficient = 1;
    // Both are null until a first request or a restore has named them.
    for (backgamon_player* player : {Applicant, Answerer})
        if (player) {
            player->DouveTurn = true;
            player->SetDouve(false, 2);
        }
    DouveActivity = false;
    m_canDecide = true;
    // Its changed() also announces the fields assigned above.
    hidePanels();
}

void backgamon_Douve::Restore(int coefficient, std::optional<int> applicant) {
    ResetDouve();
    Coefficient = coefficient;
    // Without an applicant, -1 is no side, and only the coefficient is restored.
    if (!Backgamon::isSide(applicant.value_or(-1))) return;
    Applicant = manager().players[*applicant];
    Answerer = manager().players[1 - *applicant];
    Applicant->DouveTurn = false;
    Answerer->SetDouve(true, Coefficient);
}

void backgamon_Douve::Close() {
    Douve_btn = false;
    hidePanels();
}

void backgamon_Douve::hidePanels() {
    Panel_Applicant = Panel_Answerer = false;
    emit changed();
}

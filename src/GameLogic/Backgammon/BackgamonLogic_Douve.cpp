/*
 * Passes the right to double between the two players and settles each offer. A request gives the
 * turn to the answerer; acceptance doubles the stake and passes the turn back, while refusal ends
 * the round.
 */
#include "BackgamonLogic_Douve.h"

#include "BackgamonLogic_Board.h"

namespace gamelogic {

bool BackgamonLogic_Douve::DouveRequest(int player_index) {
    if (!BackgamonLogic::IsSeat(player_index) || DouveActivity || !head.players[player_index]->DouveTurn)
        return false;
    Applicant = head.players[player_index];
    Answerer = head.players[1 - player_index];
    head.SetTurn();
    // The right changes hands with the offer itself, so an applicant whose offer is accepted
    // cannot double again until the other player has.
    Applicant->DouveTurn = false;
    Answerer->DouveTurn = true;
    DouveActivity = true;
    return true;
}

bool BackgamonLogic_Douve::DouveResponse(bool accept) {
    if (!DouveActivity) return accept;
    DouveActivity = false;
    if (accept) {
        Coefficient *= 2;
        head.SetTurn();
    } else {
        head.FinishRound(Applicant->index, 1);
    }
    return accept;
}

void BackgamonLogic_Douve::Reset() {
    Coefficient = 1;
    DouveActivity = false;
    for (BackgamonLogic_Player* player : head.players)
        player->DouveTurn = true;
}

} // namespace gamelogic

#pragma once

#include "BackgamonLogic.h"

namespace gamelogic {

//! The doubling record of a match. While an offer is pending it is the answerer's turn; the model does not
//! keep it from rolling meanwhile.
class BackgamonLogic_Douve {
public:
    explicit BackgamonLogic_Douve(BackgamonLogic& head) : head(head) {}

    //! Offers to double the stakes. False when that player may not, or an offer is pending.
    bool DouveRequest(int player_index);
    //! Answers the pending offer: refusing ends the round in the applicant's favour. Returns `accept`.
    bool DouveResponse(bool accept);
    void Reset();

    BackgamonLogic_Player* Applicant = nullptr;
    BackgamonLogic_Player* Answerer = nullptr;
    BackgamonLogic& head;
    int Coefficient = 1;        //!< what a point of the round is worth
    bool DouveActivity = false; //!< an offer awaits its answer
};

} // namespace gamelogic

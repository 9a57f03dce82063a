#pragma once

#include "MafiaAction.h"

namespace gamelogic {

class MafiaLogic;

//! The vote at dawn on learning how many dead players each team has. A game grants two.
class MafiaInquiry {
public:
    explicit MafiaInquiry(MafiaLogic& logic) : _logic(logic) {}

    //! Opens the vote; false when none is due.
    bool StartInquiry();
    //! A vote for it, one for each living player.
    bool GetVote(int votterIndex);
    MafiaInquiryResult GetInquiryVoteCount() const;
    //! Each granted answer uses up one of the game's inquiries: ask once.
    MafiaInquiryResult GetInquiryResult();

private:
    MafiaLogic& _logic;
    int averagecountForGetResult = 0; //!< votes needed
    QList<quint8> _votters;
    int InquiryRequestLimit = 2;
};

} // namespace gamelogic

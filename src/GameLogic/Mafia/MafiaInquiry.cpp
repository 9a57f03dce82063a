/*
 * Decides by vote whether the dead of each team are counted: opening it empties the ballots and
 * fixes the majority, and the counts stay zero until that many living seats have voted.
 */
#include "MafiaInquiry.h"

#include "MafiaLogic.h"

namespace gamelogic {

bool MafiaInquiry::StartInquiry() {
    if (InquiryRequestLimit <= 0 || _logic.Day <= MafiaLogic::dayAccessToTarget) return false;
    _votters.clear();
    // The majority is fixed here, so a later death doesn't change it: ten living need 10 / 2 + 1 =
    // 6 votes.
    averagecountForGetResult = MafiaLogic::GetAverageOfPlayers(_logic.LivingCount());
    return true;
}

bool MafiaInquiry::GetVote(int votterIndex) {
    Mafia_Player* player = _logic.Seat(votterIndex);
    if (!player || !player->IsAlive() || _votters.contains(player->Index)) return false;
    player->IsPlayerVoted = true;
    _votters.append(player->Index);
    return true;
}

MafiaInquiryResult MafiaInquiry::GetInquiryVoteCount() const {
    MafiaInquiryResult result;
    result.VottersCount = quint8(_votters.size());
    return result;
}

MafiaInquiryResult MafiaInquiry::GetInquiryResult() {
    MafiaInquiryResult result;
    // Too few votes leave the game's remaining inquiries untouched.
    if (_votters.size() < averagecountForGetResult) return result;
    --InquiryRequestLimit;
    result.IsCurrect = true;
    for (const auto& player : _logic.Players()) {
        if (player->IsAlive()) continue;
        ++(player->Team == MafiaLogic::GameTeams::Bad ? result.MafiaDeadsCount : result.CitizenDeadsCount);
    }
    return result;
}

} // namespace gamelogic

#include "Games/Mafia/Developer/MafiaUiPlayer_Test.h"

#include "Games/Mafia/MafiaUIGameManager.h"

using GameState = MafiaUIGameManager::GameState;
using mafia::table;

MafiaUIPlayer* MafiaUiPlayer_Test::player() const {
    MafiaUIPlayer* player = MafiaUIGameManager::head ? table().Seat(m_seat - 1) : nullptr;
    if (!player) qWarning("There is no Mafia table with this seat.");
    return player;
}

void MafiaUiPlayer_Test::SendChallengeRequest() {
    const MafiaUIPlayer* player = this->player();
    if (!player) return;
    if (player->IsRequestForChallenge)
        table().PlayerCancelChallenge(player->index);
    else
        table().PlayerGetChallengeRequest(player->index);
}

void MafiaUiPlayer_Test::SendVoteRequest() {
    const MafiaUIPlayer* player = this->player();
    if (!player) return;
    if (table().gameState == GameState::Inquiry)
        table().PlayerSendInquiryVoteRequest(player->index);
    else if (table().gameState == GameState::Vote || table().gameState == GameState::FinalVote)
        player->IsVoted ? table().CancelVote(player->index) : table().PlayerSendVoteRequest(player->index);
}

void MafiaUiPlayer_Test::SendNightTarget() {
    if (const MafiaUIPlayer* player = this->player()) table().SendNightAction(player->index, TargetIndex());
}

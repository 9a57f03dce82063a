#include "Games/Mafia/Developer/MafiaUiPlayer_Test.h"

#include "Games/Mafia/MafiaUIGameManager.h"

using GameState = MafiaUIGameManager::GameState;
using mafia::manager;

MafiaUIPlayer* MafiaUiPlayer_Test::player() const {
    MafiaUIPlayer* player = MafiaUIGameManager::head ? manager().Seat(m_seat - 1) : nullptr;
    if (!player) qWarning("There is no Mafia table with this seat.");
    return player;
}

void MafiaUiPlayer_Test::SendChallengeRequest() {
    const MafiaUIPlayer* player = this->player();
    if (!player) return;
    if (player->IsRequestForChallenge)
        manager().PlayerCancelChallenge(player->index);
    else
        manager().PlayerGetChallengeRequest(player->index);
}

void MafiaUiPlayer_Test::SendVoteRequest() {
    const MafiaUIPlayer* player = this->player();
    if (!player) return;
    if (manager().gameState == GameState::Inquiry)
        manager().PlayerSendInquiryVoteRequest(player->index);
    else if (manager().gameState == GameState::Vote || manager().gameState == GameState::FinalVote)
        player->IsVoted ? manager().CancelVote(player->index)
                        : manager().PlayerSendVoteRequest(player->index);
}

void MafiaUiPlayer_Test::SendNightTarget() {
    if (const MafiaUIPlayer* player = this->player()) manager().SendNightAction(player->index, TargetIndex());
}

/*
 * Handles what players ask for outside the night's actions, namely challenges, votes, microphones
 * and targets, and carries out executions. A request looks up its seats first and is refused
 * without changing anything if a check fails. Votes collect on the seat whose turn it is, and each
 * change of them decides anew whether that seat is accused. An accepted challenge is only noted in
 * PlayerChallenge; EndPlayerTurn later hands over the turn. The final votes are read when the
 * execution starts.
 */
#include "MafiaLogic.h"
#include "MafiaNightActions.h"

#include <algorithm>

namespace gamelogic {

bool MafiaLogic::ChallengeRequest(int playerIndex) {
    Mafia_Player* player = Seat(playerIndex);
    // Requests are open from day 1, during talk only, to a living player other than the speaker
    // who has not used a challenge yet, and only while none is accepted.
    if (!player || !player->IsAlive() || Day < dayAccessToTarget || turn == playerIndex ||
        player->IsPlayerUseChallenge || player->IsRequestForChallenge || PlayerChallenge ||
        gameState != GameState::DayTalking)
        return false;
    player->IsRequestForChallenge = true;
    return true;
}

bool MafiaLogic::CancelChallenge(int playerIndex) {
    Mafia_Player* player = Seat(playerIndex);
    // Once accepted, a challenge stands. Without a pending request this still returns true.
    if (!player || !player->IsAlive() || player->IsChallengeAccepted) return false;
    player->IsRequestForChallenge = false;
    return true;
}

bool MafiaLogic::AcceptChallengeRequest(int PlayerAcceptorIndex, int PlayerApplicantorIndex) {
    const Mafia_Player* acceptor = Seat(PlayerAcceptorIndex);
    Mafia_Player* applicant = Seat(PlayerApplicantorIndex);
    if (!acceptor || !applicant || !acceptor->IsAlive() || !applicant->IsAlive()) return false;
    if (acceptor->Index == turn && !applicant->IsPlayerUseChallenge && applicant->IsRequestForChallenge &&
        !PlayerChallenge) {
        applicant->IsChallengeAccepted = true;
        applicant->IsPlayerUseChallenge = true;
        PlayerChallenge = applicant;
        // Only one challenge fits in a turn, so those of the others are reset.
        for (const auto& player : players)
            if (player.get() != applicant) player->ResetChallenge();
    }
    return applicant->IsChallengeAccepted;
}

bool MafiaLogic::VotingToPlayers(int VoterPlayerIndex) {
    Mafia_Player* voter = Seat(VoterPlayerIndex);
    Mafia_Player* candidate = Seat(turn);
    if (!voter || !candidate || !voter->IsAlive()) return false;
    auto& voters = candidate->VotersToPlayer;
    const bool hasVoted = std::ranges::find(voters, voter) != voters.end();
    const bool mayVote =
        gameState == GameState::Vote || (gameState == GameState::FinalVote && !voter->IsPlayerAccused);
    // A repeated vote returns true and adds nothing; a vote for oneself, or by an accused player
    // in the final vote, returns false.
    if (hasVoted || !mayVote || voter == candidate) return hasVoted;
    voter->IsPlayerVoted = true;
    voters.push_back(voter);
    TakePlayersToVindicationByVotes(*candidate);
    return true;
}

bool MafiaLogic::CancelVote(int VoterPlayerIndex) {
    Mafia_Player* voter = Seat(VoterPlayerIndex);
    Mafia_Player* candidate = Seat(turn);
    if (!voter || !candidate || !voter->IsAlive() || std::erase(candidate->VotersToPlayer, voter) == 0)
        return false;
    voter->IsPlayerVoted = false;
    TakePlayersToVindicationByVotes(*candidate);
    return true;
}

void MafiaLogic::TakePlayersToVindicationByVotes(Mafia_Player& player) {
    // Half the living, rounded down, is enough here: 5 of 10, or 3 of 7. As this runs after
    // cancelled votes too, a seat that falls from 5 to 4 of 10 leaves the list again.
    const bool enough = int(player.VotersToPlayer.size()) >= LivingCount() / 2;
    const bool listed = IsPlayerInAccuseds(player.Index);
    if (enough == listed) return;
    player.IsPlayerAccused = enough;
    if (enough) {
        accusedsPlayers.push_back(&player);
        accusedsPlayersTurn.append(player.Index);
    } else {
        std::erase(accusedsPlayers, &player);
        accusedsPlayersTurn.removeOne(player.Index);
    }
}

bool MafiaLogic::IsPlayerInAccuseds(int playerIndex) const {
    const Mafia_Player* player = Seat(playerIndex);
    return player && std::ranges::find(accusedsPlayers, player) != accusedsPlayers.end();
}

//! The accused with the most final votes, if they are enough and nobody else has as many.
void MafiaLogic::choosePlayerForTrial() {
    const auto votes = [](const Mafia_Player* player) { return player->VotersToPlayer.size(); };
    std::vector<Mafia_Player*> votedFor;
    for (const auto& player : players)
        if (player->IsAlive() && votes(player.get()) > 0) votedFor.push_back(player.get());
    // Players with votes against them are left out of the base: with 10 living and 2 of them voted
    // for, 8 / 2 + 1 = 5 votes are needed.
    const int threshold = GetAverageOfPlayers(LivingCount() - int(votedFor.size()));

    const auto most = std::ranges::max_element(votedFor, {}, votes);
    TrialPlayer = nullptr;
    // Two players with 5 votes each reach that threshold, but a shared maximum puts nobody on
    // trial.
    if (most != votedFor.end() && int(votes(*most)) >= threshold &&
        std::ranges::count(votedFor, votes(*most), votes) == 1)
        TrialPlayer = *most;
    // Without a trial the queue stays empty, and DecidedForStates goes straight on to the next
    // phase.
    if (TrialPlayer) turnOrder.append(TrialPlayer->Index);
    for (Mafia_Player* player : votedFor) {
        if (player == TrialPlayer) continue;
        player->IsPlayerAccused = false;
        player->State = PlayerGameState::none;
    }
    accusedsPlayers.clear();
}

void MafiaLogic::KillPlayerByExecution(Mafia_Player& player) {
    // The cast gives null for a role with another action class. The shield takes one execution;
    // the next one kills.
    auto* armored = dynamic_cast<Mafia_ArmoredAction*>(player.RoleAction.get());
    if (armored && armored->HasSheild) {
        armored->HasSheild = false;
        player.State = PlayerGameState::none;
    } else {
        DeadPlayersAtAnyState.append(player.Index);
        player.Die(PlayerGameState::Killed);
    }
    // Whoever is next in rank gets the gun when the night begins
    if (auto* shooter = dynamic_cast<MafiaShooterAction*>(player.RoleAction.get()))
        shooter->IsRoleHasGun = false;
}

bool MafiaLogic::MicroPhoneActivity(int PlayerIndex, bool Activity) {
    Mafia_Player* player = Seat(PlayerIndex);
    if (!player) return false;
    // The talking phases let a microphone change; at night that is left to the Bad team, and the
    // remaining phases refuse it.
    switch (gameState) {
    case GameState::DayTalking:
    case GameState::Vindication:
    case GameState::Execution:
        player->SetMicrophoneActivity(Activity, turn);
        return true;
    case GameState::Night:
        if (player->Team != GameTeams::Bad) return false;
        player->SetMicrophoneActivityAtNight(Activity);
        return true;
    default:
        return false;
    }
}

bool MafiaLogic::GetPlayerMicrophoneActivity(int PlayerIndex) const {
    const Mafia_Player* player = Seat(PlayerIndex);
    return player && player->MicrophoneActivityValue();
}

bool MafiaLogic::GetPlayerSpeakerActivity(int PlayerIndex) const {
    const Mafia_Player* player = Seat(PlayerIndex);
    return player && player->SpeakerActivityValue();
}

bool MafiaLogic::ChangePlayerTarget(int SelectorPlayerIndex, int SelectedPlayerIndex, int TargetMode) {
    const Mafia_Player* selector = Seat(SelectorPlayerIndex);
    Mafia_Player* selected = Seat(SelectedPlayerIndex);
    // Being on turn is not enough: the player's State must show that the turn is a speaking one,
    // muted or not.
    if (!selector || !selected || !selector->IsAlive() || selector->Index != turn ||
        (selector->State != PlayerGameState::Speaking && selector->State != PlayerGameState::Mute))
        return false;
    selected->SetTarget(Mafia_Player::PlayerTarget(TargetMode));
    return true;
}

bool MafiaLogic::CanPlayerShowSticker(int playerIndex) const {
    const Mafia_Player* player = Seat(playerIndex);
    return player && player->IsAlive() && player->Index != turn;
}

} // namespace gamelogic

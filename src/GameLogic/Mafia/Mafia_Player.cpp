#include "Mafia_Player.h"

#include "MafiaLogic.h"
#include "MafiaNightActions.h"

namespace gamelogic {

Mafia_Player::Mafia_Player(quint8 index) : Index(index) {}
Mafia_Player::~Mafia_Player() = default;

void Mafia_Player::SetRole(MafiaLogic& head, PlayerRole newRole) {
    if (Role != PlayerRole::None) return;
    Role = newRole;
    Team = MafiaLogic::GetTeamForRole(newRole);
    RoleAction = makeNightAction(newRole, head, *this);
}

void Mafia_Player::EndTurn(GameState gameState, MafiaLogic& head) {
    if (!IsAlive()) return;
    IsPlayerVoted = false;
    _microphoneActivity = false;
    switch (gameState) {
    case GameState::Vote:
    case GameState::Vindication:
    case GameState::FinalVote:
        State = IsPlayerAccused ? PlayerGameState::Accused : PlayerGameState::none;
        break;
    case GameState::Execution:
        head.KillPlayerByExecution(*this);
        break;
    case GameState::DayTalking:
        State = PlayerGameState::none;
        break;
    default:
        break;
    }
}

void Mafia_Player::StartTurn(GameState gameState) {
    if (!IsAlive()) return;
    switch (gameState) {
    case GameState::DayTalking:
    case GameState::Vindication:
    case GameState::Execution:
        _microphoneActivity = defaultMicrophoneActivity;
        State = _microphoneActivity ? PlayerGameState::Speaking : PlayerGameState::Mute;
        break;
    case GameState::Vote:
    case GameState::FinalVote:
        State = PlayerGameState::GettingVote;
        break;
    default:
        break;
    }
}

void Mafia_Player::ResetActions() {
    ResetChallenge();
    IsPlayerVoted = false;
    Target = PlayerTarget::none;
}

void Mafia_Player::ResetChallenge() {
    IsRequestForChallenge = false;
    IsChallengeAccepted = false;
}

void Mafia_Player::SetDefaultVoiceActivity(GameState gameState, int turnedPlayer) {
    if (!IsAlive()) return;
    switch (gameState) {
    case GameState::DayTalking:
    case GameState::Vindication:
    case GameState::Execution:
        _microphoneActivity = turnedPlayer == Index && defaultMicrophoneActivity;
        _speakerActivity = true;
        break;
    case GameState::Vote:
    case GameState::FinalVote:
    case GameState::Inquiry:
    case GameState::FinishGame:
        _microphoneActivity = false;
        _speakerActivity = true;
        break;
    case GameState::Night:
        _speakerActivity = Team == GameTeams::Bad;
        _microphoneActivity = Team == GameTeams::Bad && defaultMicrophoneActivity;
        if (Team == GameTeams::Bad) {
            State = _microphoneActivity ? PlayerGameState::Speaking : PlayerGameState::Mute;
        } else {
            State = PlayerGameState::none;
        }
        break;
    case GameState::none:
        break;
    }
}

void Mafia_Player::SetMicrophoneActivity(bool Activity, int turn) {
    if (turn == Index)
        SetMicrophoneActivityAtNight(Activity);
    else if (IsAlive())
        defaultMicrophoneActivity = Activity;
}

void Mafia_Player::SetMicrophoneActivityAtNight(bool Activity) {
    if (!IsAlive()) return;
    _microphoneActivity = Activity;
    if (State == PlayerGameState::Mute && Activity)
        State = PlayerGameState::Speaking;
    else if (State == PlayerGameState::Speaking && !Activity)
        State = PlayerGameState::Mute;
}

void Mafia_Player::ReadyForNight() {
    IsPlayerAccused = false;
    IsPlayerUseChallenge = false;
    ResetChallenge();
    VotersToPlayer.clear();
}

void Mafia_Player::ReadyForDay() {
    if (!IsAlive()) return;
    State = PlayerGameState::none;
    _speakerActivity = true;
}

void Mafia_Player::Die(PlayerGameState how) {
    HealthState = PlayerHealthState::Dead;
    State = how;
    _microphoneActivity = false;
}

MafiaPlayerSnapshot Mafia_Player::GetSnapshot(const MafiaLogic& head) const {
    MafiaPlayerSnapshot snapshot;
    snapshot.Index = Index;
    snapshot.Role = Role;
    snapshot.Health = HealthState;
    snapshot.Target = Target;
    snapshot.Team = Team;
    snapshot.State = State;
    snapshot.IsNightActActive = head.gameState != GameState::Night || head.GetNightActActivity(Index);
    snapshot.IsRequestForChallenge = IsRequestForChallenge;
    snapshot.IsChallengeAccepted = IsChallengeAccepted;
    snapshot.IsPlayerAccused = IsPlayerAccused;
    snapshot.IsPlayerVoted = IsPlayerVoted;
    snapshot.VoteCount = quint8(VotersToPlayer.size());
    snapshot.IsCurrentTurn = head.turn == Index;
    return snapshot;
}

} // namespace gamelogic

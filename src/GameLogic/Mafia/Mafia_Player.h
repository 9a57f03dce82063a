#pragma once

#include "MafiaAction.h"

#include <memory>
#include <vector>

namespace gamelogic {

class IMafiaINightAction;
class MafiaLogic;

//! One seat of a Mafia game.
class Mafia_Player : public Mafia_PlayerTypes {
public:
    using GameState = MafiaLogicTypes::GameState;
    using GameTeams = MafiaLogicTypes::GameTeams;

    explicit Mafia_Player(quint8 index);
    ~Mafia_Player();

    //! Once only: a role that is dealt stays, until a negotiation changes it.
    void SetRole(MafiaLogic& head, PlayerRole newRole);
    void EndTurn(GameState gameState, MafiaLogic& head);
    void StartTurn(GameState gameState);
    void SetTarget(PlayerTarget newTarget) { Target = newTarget; }
    void ResetActions();
    void ResetChallenge();

    //! Microphone and speaker as a phase begins.
    void SetDefaultVoiceActivity(GameState gameState, int turnedPlayer = -1);
    //! In the own turn the microphone itself, at other times what the next turn begins with.
    void SetMicrophoneActivity(bool Activity, int turn);
    void SetMicrophoneActivityAtNight(bool Activity);
    void OpenSpeaker() { _speakerActivity = true; }
    void ReadyForNight();
    void ReadyForDay();
    void Die(PlayerGameState how);

    MafiaPlayerSnapshot GetSnapshot(const MafiaLogic& head) const;

    bool IsAlive() const { return HealthState == PlayerHealthState::Alive; }
    bool IsAliveIn(GameTeams team) const { return IsAlive() && Team == team; }
    bool MicrophoneActivityValue() const { return _microphoneActivity; }
    bool SpeakerActivityValue() const { return _speakerActivity; }

    const quint8 Index;
    bool defaultMicrophoneActivity = false; //!< what a speaking turn begins with
    PlayerHealthState HealthState = PlayerHealthState::Alive;
    PlayerRole Role = PlayerRole::None;
    PlayerTarget Target = PlayerTarget::none; //!< the mark that the speaker has put on this player
    GameTeams Team = GameTeams::None;
    PlayerGameState State = PlayerGameState::none;
    bool IsRequestForChallenge = false;
    bool IsChallengeAccepted = false;
    bool IsPlayerUseChallenge = false; //!< has had a challenge accepted since the last night
    std::vector<Mafia_Player*> VotersToPlayer;
    bool IsPlayerAccused = false;
    bool IsPlayerVoted = false;
    std::unique_ptr<IMafiaINightAction> RoleAction;

private:
    bool _microphoneActivity = false;
    bool _speakerActivity = true;
};

} // namespace gamelogic

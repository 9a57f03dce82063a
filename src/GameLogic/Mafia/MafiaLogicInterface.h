/*
 * Gives a host one surface over a MafiaLogic that it owns, passing calls on with seats narrowed to
 * quint8. Requests answer with a bool or a result, and the getters read the state after them. A
 * call that ends a turn, a night or an inquiry may open a new phase, so state read earlier is out
 * of date by then.
 */
#pragma once

#include "MafiaLogic.h"

namespace gamelogic {

//! A game of the ten usual roles as its host sees it. Begin with the first turn of day 0; end each turn with
//! EndPlayerTurn, each night with EndNight, each inquiry with EndInquiry, and read GetWinnerTeam after them.
class MafiaLogicInterface {
public:
    //! Roles are dealt in the order of the seats or, without DebugMode, at random.
    explicit MafiaLogicInterface(Random& random, bool DebugMode = true) : _logic(random, DebugMode) {}

    bool GetArmoredShield() const { return _logic.IsArmoredLostHisSheild; }
    bool GetShowInquiryAccess() const { return _logic.GetShowInquiryAccess(); }
    int GetWinnerTeam() const { return int(_logic.FinishGame); } //!< -1: none yet
    quint8 GetGameState() const { return quint8(_logic.gameState); }
    quint8 GetDayNubmer() const { return _logic.Day; }
    QList<quint8> GetAllTurns() const { return _logic.GetAllTurns(); }
    QList<MafiaPlayerSnapshot> GetPlayersSnapshot() const { return _logic.GetPlayersSnapshot(); }
    QList<quint8> GetPlayersRole() const;
    QList<quint8> GetPlayersTeam() const;
    // Not const, since it first brings the stored turn in line with the queue's head.
    int GetCurrentTurn() { return _logic.GetTurn(); }
    std::optional<quint8> GetNextTurn() const { return _logic.GetNextTurn(); }
    // False unless the seat is at the head of the queue.
    bool EndPlayerTurn(quint8 clientIndex) { return _logic.EndPlayerTurn(clientIndex); }

    bool GetInquiryVote(quint8 playerIndex) { return _logic.VoteForInquiry(playerIndex); }
    // Fills only VottersCount; the other members keep their defaults.
    MafiaInquiryResult GetInquiryVoteCount() const { return _logic.GetInquiryVoteCount(); }
    MafiaInquiryResult GetInquiryResult() { return _logic.GetInquiryResult(); } //!< ask once
    // Has no effect outside an inquiry. It empties the list of the night's dead, so announce them
    // first.
    void EndInquiry() { _logic.EndInquiry(); }
    // Refers to the game's own list, which also takes the executed and is emptied when a day or
    // night begins: copy it to keep it.
    const QList<quint8>& GetDeadPlayersAtNight() const { return _logic.GetDeadPlayersAtNight(); }

    bool ChallengeRequest(quint8 clientIndex) { return _logic.ChallengeRequest(clientIndex); }
    bool CancelChallenge(quint8 clientIndex) { return _logic.CancelChallenge(clientIndex); }
    // True as well when that applicant has been accepted already.
    bool AcceptChallengeRequest(quint8 playerAcceptorIndex, quint8 playerApplicantorIndex) {
        return _logic.AcceptChallengeRequest(playerAcceptorIndex, playerApplicantorIndex);
    }
    // The vote goes to the seat whose turn it is, so no candidate is passed. A repeated vote
    // returns true but counts once.
    bool SendVoteRequest(quint8 voterPlayerIndex) { return _logic.VotingToPlayers(voterPlayerIndex); }
    bool CancelVote(quint8 voterPlayerIndex) { return _logic.CancelVote(voterPlayerIndex); }
    bool IsPlayerInAccuseds(quint8 playerIndex) const { return _logic.IsPlayerInAccuseds(playerIndex); }
    quint8 PlayerVotersCount(quint8 playerIndex) const;
    bool ChangePlayerTarget(quint8 selectorPlayerIndex, quint8 selectedPlayerIndex, quint8 targetMode) {
        return _logic.ChangePlayerTarget(selectorPlayerIndex, selectedPlayerIndex, targetMode);
    }
    bool ChangeMicroPhoneActivity(quint8 playerIndex, bool activity) {
        return _logic.MicroPhoneActivity(playerIndex, activity);
    }
    bool GetPlayerMicrophoneActivity(quint8 playerIndex) const {
        return _logic.GetPlayerMicrophoneActivity(playerIndex);
    }
    bool GetPlayerSpeakerActivity(quint8 playerIndex) const {
        return _logic.GetPlayerSpeakerActivity(playerIndex);
    }
    bool CanPlayerShowSticker(quint8 playerIndex) const { return _logic.CanPlayerShowSticker(playerIndex); }

    std::optional<NightActionResult> SubmitNightTarget(quint8 actorIndex, quint8 targetIndex) {
        return _logic.SubmitNightTarget(actorIndex, targetIndex);
    }
    NightActionResult CancelNightTarget(quint8 actorIndex, quint8 targetIndex) {
        return _logic.CancelNightTarget(actorIndex, targetIndex);
    }
    NightEffect ChangeNegotiatorAct(quint8 actorIndex, NightEffect newEffect) {
        return _logic.ChangeNegotiatorAct(actorIndex, newEffect);
    }
    bool EndNight() { return _logic.EndNight(); }
    quint8 GetGunmanMafia() const { return _logic.GetGunmanMafia(); }   //!< 255: nobody
    bool IsNegotiateHappened() { return _logic.IsNegotiateHappened(); } //!< true once
    bool GetNightActActivity(quint8 index) const { return _logic.GetNightActActivity(index); }

    int GetTimeLength() { return _logic.GetTimeLength(); } //!< ask once a turn
    int GetInwuiryResultTime() const { return _logic.GetInwuiryResultTime(); }
    int GetTimeLengthShowTime() const { return _logic.GetTimeLengthShowRole(); }

    // Keeps a reference to the Random it was given, which must therefore outlive this object; as a
    // MafiaLogic can't be copied, neither can this.
    MafiaLogic _logic;
};

} // namespace gamelogic

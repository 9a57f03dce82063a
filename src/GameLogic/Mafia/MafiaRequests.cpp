/*
 * Turns client requests into calls on the game logic and builds the messages that go back.
 * answerMafiaRequest sends the three night codes to answerAtNight and the rest to answerByDay;
 * both change the game first and take the MafiaAction snapshot after, so the message shows the new
 * state. An empty optional means there is nothing to send. openMafiaPhase describes the phase the
 * game is in now, so the change of phase has to come before it.
 */
#include "MafiaRequests.h"

namespace gamelogic {

using enum MessageCodes::TodoEnum;
using GameState = MafiaLogic::GameState;

namespace {

//! Answers a request that the rules either take or refuse.
std::optional<MafiaMessage> taken(bool accepted, MessageCodes::TodoEnum todo,
                                  const MafiaLogicInterface& logic) {
    // accepted is worked out before the call, so the snapshot holds whatever the logic has just
    // changed.
    return accepted ? std::optional(MafiaMessage{todo, MafiaAction(logic)}) : std::nullopt;
}

std::optional<MafiaMessage> answerByDay(MafiaLogicInterface& logic, MessageCodes::TodoEnum todo,
                                        const MafiaAction& request) {
    const quint8 seat = request.Turn.value_or(255); // there is no such seat
    switch (todo) {
    case Mafia_Client_MicrophoneActivity:
        // A missing field stops the && before the logic is called, so an incomplete request
        // changes nothing; the cases below rely on the same order.
        return taken(request.MicrophoneAcrivity &&
                         logic.ChangeMicroPhoneActivity(seat, *request.MicrophoneAcrivity),
                     Mafia_Server_MicrophoneActivity, logic);
    case Mafia_Client_PlayerSelectTarget:
        return taken(request.SelectedPlayerIndexForTarget && request.PlayerTargetMode &&
                         logic.ChangePlayerTarget(seat, *request.SelectedPlayerIndexForTarget,
                                                  *request.PlayerTargetMode),
                     Mafia_Server_PlayerSelectTarget, logic);
    case Mafia_Client_ChallengeRequest:
        // The outer test asks whether the field is there, the inner one for its value: true asks
        // for a challenge, false withdraws it, and no field is refused.
        return taken(request.ChallengeAcrivity && (*request.ChallengeAcrivity ? logic.ChallengeRequest(seat)
                                                                              : logic.CancelChallenge(seat)),
                     Mafia_Server_ChallengeRequest, logic);
    case Mafia_Client_AcceptChallenge: {
        const auto applicant = request.SelectedChallengePlayerIndex;
        auto answer = taken(applicant && logic.AcceptChallengeRequest(seat, *applicant),
                            Mafia_Server_AcceptChallenge, logic);
        if (answer) {
            // These replace what the snapshot says about turns: if seat 3 accepts applicant 5,
            // Turn is 3 and NextTurn is 5.
            answer->action.Turn = seat;
            answer->action.NextTurn = applicant;
        }
        return answer;
    }
    case Mafia_Client_SendVote:
        return taken(logic.SendVoteRequest(seat), Mafia_Server_SendVote, logic);
    case Mafia_Client_CancelVote:
        return taken(logic.CancelVote(seat), Mafia_Server_CancelVote, logic);
    case Mafia_Client_LikeActivity: {
        const auto sender = request.PlayerStickerSenderIndex;
        auto answer = taken(sender && request.StickerId && logic.CanPlayerShowSticker(*sender),
                            Mafia_Server_LikeActivity, logic);
        if (answer) {
            answer->action.PlayerStickerSenderIndex = sender;
            answer->action.StickerId = request.StickerId;
        }
        return answer;
    }
    case Mafia_Client_VoteToInquiry: {
        auto answer = taken(logic._logic.gameState == GameState::Inquiry && logic.GetInquiryVote(seat),
                            Mafia_Server_GetInquiryVoteCount, logic);
        if (answer) answer->action.inquiryResult = logic.GetInquiryVoteCount();
        return answer;
    }
    default:
        return std::nullopt;
    }
}

std::optional<MafiaMessage> answerAtNight(MafiaLogicInterface& logic, MessageCodes::TodoEnum todo,
                                          const MafiaAction& request) {
    std::optional<NightActionResult> result;
    if (todo == Mafia_Client_ChangeNegotiatorNightEffect) {
        if (!request.Turn || !request.NegotiatorNightEffect) return std::nullopt;
        // The number isn't checked for range: ChangeActMode acts on Negotiated and Killed alone
        // and answers anything else with the mode in force.
        const auto effect =
            logic.ChangeNegotiatorAct(*request.Turn, NightEffect(*request.NegotiatorNightEffect));
        // Not the Negotiator: his client would take the answer for his own
        if (effect == NightEffect::None) return std::nullopt;
        MafiaMessage answer{Mafia_Server_ChangeNegotiatorNightEffect, MafiaAction(logic)};
        answer.action.NegotiatorNightEffect = quint8(effect);
        // Asked after the change, since activity depends on the gun in shooting mode and on the
        // chance to negotiate otherwise.
        answer.action.NegotiatorNightEffectActivity = logic.GetNightActActivity(*request.Turn);
        return answer;
    }
    if (!request.NightActor || !request.NightTarget) return std::nullopt;
    const bool submits = todo == Mafia_Client_SendNightAct;
    if (submits)
        result = logic.SubmitNightTarget(*request.NightActor, *request.NightTarget);
    else
        result = logic.CancelNightTarget(*request.NightActor, *request.NightTarget);
    // The snapshot shows the table after the act
    MafiaMessage answer{submits ? Mafia_Server_SendNightActResult : Mafia_Server_CancelNightActResult,
                        MafiaAction(logic)};
    // A refused act is answered too. result is empty if SubmitNightTarget turned the request away
    // before the role was asked; a refused withdrawal still holds a result, with IsActDone false.
    answer.action.ActResult = result;
    return answer;
}

} // namespace

std::optional<MafiaMessage> answerMafiaRequest(MafiaLogicInterface& logic, MessageCodes::TodoEnum todo,
                                               const MafiaAction& request) {
    switch (todo) {
    case Mafia_Client_SendNightAct:
    case Mafia_Client_CancelNightAct:
    case Mafia_Client_ChangeNegotiatorNightEffect:
        return answerAtNight(logic, todo, request);
    default:
        return answerByDay(logic, todo, request);
    }
}

bool hasMafiaTurns(const MafiaLogicInterface& logic) {
    // Relies on the order of GameState: the phases with turns have to stand no later than
    // Execution, and the others after it.
    return logic.GetGameState() <= quint8(GameState::Execution);
}

MafiaMessage openMafiaPhase(MafiaLogicInterface& logic) {
    const auto code = [&] {
        switch (GameState(logic._logic.gameState)) {
        case GameState::Vote:
        case GameState::FinalVote:
            return Mafia_Server_SetTurnToVotting;
        case GameState::Vindication:
            return Mafia_Server_TalkAccussedPlayer;
        case GameState::Execution:
            return Mafia_Server_TalkDeadPlayer;
        case GameState::Night:
            return Mafia_Server_StartNight;
        case GameState::Inquiry:
            return Mafia_Server_StartInquiring;
        case GameState::FinishGame:
            return Mafia_Server_FinishGame;
        // A phase without a case of its own opens as Mafia_Server_TalkTurnedPlayer, and so would a
        // newly added one.
        default:
            return Mafia_Server_TalkTurnedPlayer;
        }
    }();
    MafiaMessage message{code, MafiaAction(logic)};
    message.action.showInquiryAccess = logic.GetShowInquiryAccess();
    message.action.DeadPlayersAtNight = logic.GetDeadPlayersAtNight();
    if (hasMafiaTurns(logic)) message.action.Turn = quint8(logic.GetCurrentTurn());
    // The value is 255 if no living Bad player holds the gun.
    if (code == Mafia_Server_StartNight) message.action.GunmanMafia = logic.GetGunmanMafia();
    if (code == Mafia_Server_FinishGame) message.action.FinishGame = logic.GetWinnerTeam();
    // Asking uses the news up, so it is asked for these openings alone; otherwise the message that
    // starts a night or a vote would swallow it. A second call for the same phase gets false.
    if (code == Mafia_Server_TalkTurnedPlayer || code == Mafia_Server_StartInquiring ||
        code == Mafia_Server_FinishGame)
        message.action.IsNegotiated = logic.IsNegotiateHappened();
    return message;
}

} // namespace gamelogic

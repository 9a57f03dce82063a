#pragma once

#include "MafiaLogicInterface.h"

#include "Core/Records/MessageCodes.h"

namespace gamelogic {

//! A message of the game without its envelope.
struct MafiaMessage {
    MessageCodes::TodoEnum todo;
    MafiaAction action;
};

//! Carries out what a player asks for and gives the answer, which goes to everybody at the table. Nothing
//! when the rules refuse it, or when the request lacks a member that it needs. Whoever calls it vouches for
//! the seats that the request names as its sender, and ends turns himself (Mafia_Client_EndTalkTurnedPlayer).
std::optional<MafiaMessage> answerMafiaRequest(MafiaLogicInterface& logic, MessageCodes::TodoEnum todo,
                                               const MafiaAction& request);

//! The message that opens the current turn or phase, or ends the game. Make it once for each, since it tells
//! of a negotiation only the first time, and keep it for those who come late.
MafiaMessage openMafiaPhase(MafiaLogicInterface& logic);

//! Whether the current phase goes by turns: talks, defences, votes and last words.
bool hasMafiaTurns(const MafiaLogicInterface& logic);

} // namespace gamelogic

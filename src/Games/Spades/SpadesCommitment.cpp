/*
 * Runs the bidding as a loop. NextPlayerCommitment asks the seat whose turn it is in the rules
 * model, and take passes the answer to the model and asks again. A bot answers after a pause, the
 * user through playerbid. The loop ends when the model leaves its bidding phase.
 */
#include "Games/Spades/SpadesCommitment.h"

#include "GameLogic/Spades/LogicSpadesBot.h"
#include "Games/Spades/SpadesManager.h"
#include "Games/Spades/SpadesPlayers.h"

static constexpr double Thinking = 1; // of a bot

void SpadesCommitment::NextPlayerCommitment() {
    SpadesManager& head = *SpadesManager::_head;
    set(m_isOpen, head.server->phase == gamelogic::SpadesLogic::Phase::Bidding);
    if (!m_isOpen) return head.SetTurnOnTable();
    SpadesPlayers& asked = head.Player(head.server->PlayerTurnIndex);
    asked.AskBid();
    if (asked.isOwn())
        set(m_isAsking, true);
    else
        startRoutine(bidOfBot(asked.index));
}

host::Routine SpadesCommitment::bidOfBot(int seat) {
    co_await host::seconds(Thinking);
    SpadesManager& head = *SpadesManager::_head;
    take(gamelogic::LogicSpadesBot(*head.server, head.random).ChooseBid(seat));
}

void SpadesCommitment::playerbid(int value) {
    // A second tap finds the flag cleared and is dropped.
    if (!m_isAsking) return;
    set(m_isAsking, false);
    take(value);
}

void SpadesCommitment::take(int value) {
    SpadesManager& head = *SpadesManager::_head;
    // Looked up before the bid is made, because the bid moves the turn on.
    SpadesPlayers& bidder = head.Player(head.server->PlayerTurnIndex);
    if (head.server->playerbid(value)) bidder.ShowBid(value);
    NextPlayerCommitment();
}

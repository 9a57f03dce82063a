#include "Referees/MenschReferee.h"

#include "Core/Records/GameIds.h"
#include "GameLogic/Mensch/MenschLogicBot.h"
#include "Referees/RefereedGame.h"

#include <algorithm>

namespace referees {

using enum ObjectForSend::TodoEnum;
static const RefereedGame mensch = RefereedGame::by<MenschReferee>(GameIds::Mensch);

// What clients need to show a roll, and a move with its steps, before the next turn. In milliseconds.
static constexpr int MenschRollTime = 1300, MenschMoveTime = 900, MenschStepTime = 250;
static constexpr double MenschThinkingTime = 1.1; // of bots, in seconds

MenschReferee::MenschReferee(Table table, gamelogic::Random& random)
    : GameReferee(std::move(table)), m_model(seats(), random) {}

void MenschReferee::start() {
    m_model.Turn = starterChair();
    nextTurn(0);
    tellAll(Mencsh_StartGameFromServer, state());
}

void MenschReferee::request(const Sender& from, const ObjectForSend& message) {
    if (!isTurnOf(from.chair)) return;
    const auto action = recordOf<Action>(message);
    if (!action) return;
    if (message.code() == Mencsh_ActionTakeDiceFromClient && m_model.Dice == 0) return roll(from.chair);
    const int nut = action->NutIndex.value_or(-1);
    if (message.code() != Mencsh_ActionFromClient || nut < 0 || nut >= int(m_model.Nuts.size())) return;
    auto& chosen = *m_model.Nuts[size_t(nut)];
    if (chosen.Myplayer->index != from.chair || !chosen.CanMove) return;
    const int value = m_model.Dice;
    chosen.Move();
    tellMove(nut, value);
}

void MenschReferee::playFor(int chair) {
    if (isBot(chair)) {
        if (m_model.Dice == 0) return roll(chair);
        auto& bot = *m_model.PlayerBots[size_t(chair)];
        const int value = bot.ClickDice(); // the pending roll, perhaps of the player who has left
        return tellMove(bot.MoveBestNut(), value);
    }
    // Who lets the time run out loses the turn, even after a six
    m_model.Dice = 0;
    m_model.NextPlayerTurn();
    nextTurn(0);
    tellAll(Mencsh_PlayerDidnotPlay, state());
}

//! The clocks of this game run from the start: what clients show before the turn is added to its length.
void MenschReferee::nextTurn(int shown) {
    beginTurn(m_model.Turn, 0, m_table.turnLength + shown);
    pause(shown / 1000. + MenschThinkingTime);
}

void MenschReferee::roll(int chair) {
    const int value = m_model.TakeDice(chair);
    // Without a nut to move the turn is over; a six earns another
    const bool isPlayed = m_model.Dice == 0;
    if (isPlayed)
        nextTurn(MenschRollTime);
    else
        pause(MenschRollTime / 1000.);
    Action action = state();
    action.Dice = value;
    tellAll(Mencsh_ActionTakeDiceConfirmFromServer, action);
}

void MenschReferee::tellMove(int nut, int value) {
    const int steps = m_model.Nuts[size_t(nut)]->Position() == 0 ? 1 : value;
    Action action = state();
    action.NutIndex = nut;
    action.Dice = value;
    if (m_model.FinishGame) {
        QList<int> ranking;
        for (const auto* player : m_model.players)
            ranking.append(player->index);
        return endRanked(Mencsh_EndGameFromServer, action, ranking);
    }
    nextTurn(MenschMoveTime + MenschStepTime * steps);
    tellAll(Mencsh_StartGameFromServer, action);
}

void MenschReferee::resign(int chair) {
    if (isOver()) return;
    leaveToBot(chair);
    // Nobody may be left to play against
    if (remainingSeats().size() == 1) endRanked(Mencsh_EndGameFromServer, state(), remainingSeats());
}

void MenschReferee::welcome(int user) { tell(user, Mencsh_StartGameFromServer, state()); }

MenschReferee::Action MenschReferee::state() const {
    Action action;
    action.RoomId = m_table.room->Id;
    action.Turn = m_model.Turn;
    action.Dice = m_model.Dice;
    action.Nuts_Data = m_model.GetNutsData(m_model.Nuts);
    return action;
}

} // namespace referees

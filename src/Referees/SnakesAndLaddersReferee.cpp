#include "Referees/SnakesAndLaddersReferee.h"

#include "Core/Records/GameIds.h"
#include "Referees/RefereedGame.h"

namespace referees {

using enum ObjectForSend::TodoEnum;
static const RefereedGame snakesAndLadders =
    RefereedGame::by<SnakesAndLaddersReferee>(GameIds::SnakesAndLadders);

// What clients need to show a roll: the die, a pause, the steps and perhaps a jump. In milliseconds.
static constexpr int SnakesAndLaddersRollTime = 1300, SnakesAndLaddersStepTime = 200;

SnakesAndLaddersReferee::SnakesAndLaddersReferee(Table table, gamelogic::Random& random)
    : GameReferee(std::move(table)), m_model(seats(), random) {}

void SnakesAndLaddersReferee::start() {
    m_model.turn = starterChair();
    beginTurn(m_model.turn);
    tellAll(SnakesAndLadders_StartGameFromServer, state());
}

void SnakesAndLaddersReferee::request(const Sender& from, const ObjectForSend& message) {
    if (message.code() == SnakesAndLadders_ActionTakeDiceFromClient && isTurnOf(from.chair) &&
        recordOf<Action>(message))
        roll();
}

void SnakesAndLaddersReferee::playFor(int chair) {
    if (isBot(chair)) return roll();
    // Who lets the time run out has not rolled
    m_model.ChangeTurn();
    beginTurn(m_model.turn);
    tellAll(SnakesAndLadders_UserCantMoveFromClient, state());
}

void SnakesAndLaddersReferee::roll() {
    Action action = state();
    const QList<int> result = m_model.TakeDice_And_MovePlayer();
    action.Dice = result[0];
    action.TargetCellsIndex = result;
    if (m_model.finishGame) {
        action.FinishGame = true;
        QList<int> ranking;
        for (const auto* player : m_model.players)
            ranking.append(player->index);
        return endRanked(SnakesAndLadders_EndGameFromServer, action, ranking);
    }
    beginTurn(m_model.turn, SnakesAndLaddersRollTime + SnakesAndLaddersStepTime * (result[0] + 1));
    tellAll(SnakesAndLadders_ActionTakeDiceConfirmFromServer, action);
}

void SnakesAndLaddersReferee::resign(int chair) {
    if (isOver()) return;
    leaveToBot(chair);
    if (remainingSeats().size() > 1) return;
    // Nobody is left to play against; no roll ends this game
    Action action = state();
    action.FinishGame = true;
    endRanked(SnakesAndLadders_EndGameFromServer, action, remainingSeats());
}

void SnakesAndLaddersReferee::welcome(int user) { tell(user, SnakesAndLadders_StartGameFromServer, state()); }

SnakesAndLaddersReferee::Action SnakesAndLaddersReferee::state() {
    m_model.Fill_Players_Cell_Index();
    Action action;
    action.RoomId = m_table.room->Id;
    action.Turn = m_model.turn;
    action.Players_Cell_Index = m_model.Players_Cell_Index;
    return action;
}

} // namespace referees

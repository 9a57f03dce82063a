#include "Referees/TicTacToeReferee.h"

#include "Core/Records/GameIds.h"
#include "GameLogic/TicTacToe/TikTokToeLogicBot.h"
#include "Referees/RefereedGame.h"

namespace referees {

using enum ObjectForSend::TodoEnum;
static const RefereedGame ticTacToe = RefereedGame::by<TicTacToeReferee>(GameIds::TicTacToe);

static constexpr int TicTacToeRoundPause = 3500; // clients show the line and the score, in milliseconds
static constexpr quint8 NoCell = 255;
static constexpr int TicTacToeTiringMarks = 14;

static QList<quint8> bytes(const QList<int>& cells) { return {cells.begin(), cells.end()}; }

TicTacToeReferee::TicTacToeReferee(Table table, gamelogic::Random& random)
    : GameReferee(std::move(table)),
      m_model(quint8(std::clamp(m_table.room->GameRound.value_or(1), 1, 255)), random), m_random(random) {
    for (const auto mark : {Logic::O, Logic::X})
        m_bots[mark] = std::make_unique<gamelogic::TikTokToeLogicBot>(mark, 1, random);
}

void TicTacToeReferee::start() {
    m_model.Turn = starterChair() == 1 ? Logic::X : Logic::O;
    beginTurn(m_model.Turn);
    tellAll(TicTacToe_StartGameFromServer, state());
}

void TicTacToeReferee::request(const Sender& from, const ObjectForSend& message) {
    if (message.code() == TicTacToe_UpdateGameState) return welcome(from.user);
    if (message.code() != TicTacToe_ActionFromClient || !isTurnOf(from.chair) || playsForPlayer()) return;
    if (const auto action = recordOf<Action>(message)) mark(action->CellIndex);
}

void TicTacToeReferee::playFor(int chair) {
    // Two bots would repeat the same moves for ever
    const bool isTired = m_marks > TicTacToeTiringMarks && m_random.range(0, 4) == 0;
    const int cell = m_random.range(0, int(m_model.Cells.size()));
    if (isTired && m_model.Cells[cell] == Logic::none) return mark(cell);
    mark(m_bots[chair]->Play(m_model.Cells, m_model.Players[chair].PlayerCells,
                             m_model.Players[1 - chair].PlayerCells));
}

void TicTacToeReferee::mark(int cell) {
    Action before = state();
    const quint8 mover = m_model.GetCellClick(quint8(cell));
    if (mover == Logic::none) return;
    ++m_marks;
    if (m_model.FinishMatch == Logic::none) {
        beginTurn(m_model.Turn);
        Action action = state();
        action.CellIndex = quint8(cell);
        return tellAll(TicTacToe_ActionConfirmFromServer, action);
    }

    m_marks = 0;
    // The model has cleared the board for the next round; the clients still need the one that has won
    auto& held = mover == Logic::O ? before.Player1Cells : before.Player2Cells;
    if (held.size() == Logic::MarksOfAPlayer) before.Cells[held.takeFirst()] = Logic::none;
    held.append(quint8(cell));
    before.Cells[cell] = mover;
    before.CellIndex = quint8(cell);
    before.Turn = m_model.Turn;
    before.FinishMatch = m_model.FinishMatch;
    before.WinArrow = m_model.Win_Arrow;
    before.Player1Score = m_model.Players[Logic::O].Score;
    before.Player2Score = m_model.Players[Logic::X].Score;
    if (m_model.FinishGame != Logic::none) return tellEnd(m_model.FinishGame, before);
    beginTurn(m_model.Turn, TicTacToeRoundPause);
    tellAll(TicTacToe_StartGameFromServer, before);
}

void TicTacToeReferee::resign(int chair) {
    if (isOver()) return;
    Action action = state();
    action.CellIndex = NoCell;
    tellEnd(1 - chair, action);
}

void TicTacToeReferee::tellEnd(int winner, Action last) {
    last.FinishGame = quint8(winner);
    QList states{GameResult::State::Lose, GameResult::State::Lose};
    states[winner] = GameResult::State::Win;
    end(TicTacToe_EndGameFromServer, last, states);
}

void TicTacToeReferee::welcome(int user) { tell(user, TicTacToe_UpdateGameState, state()); }

TicTacToeReferee::Action TicTacToeReferee::state() const {
    Action action;
    action.RoomId = m_table.room->Id;
    action.FinishMatch = Logic::none;
    action.FinishGame = Logic::none;
    action.WinArrow = Logic::NoLine;
    action.Turn = m_model.Turn;
    action.Cells = m_model.Cells;
    action.Player1Score = m_model.Players[Logic::O].Score;
    action.Player2Score = m_model.Players[Logic::X].Score;
    action.Player1Cells = bytes(m_model.Players[Logic::O].PlayerCells);
    action.Player2Cells = bytes(m_model.Players[Logic::X].PlayerCells);
    return action;
}

} // namespace referees

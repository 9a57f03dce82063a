/*
 * Runs each request through the rules model and tells the clients what the model holds afterwards.
 * Players' steps enter by request(), those of bots and absent players by playFor(), and both end
 * in the same tell methods. The model moves first; the referee's own turn follows through
 * beginTurn, so the two can differ for a moment within a step. A turn that passes by itself after
 * a roll waits in m_passToldAt until onAdvance, or an earlier request, has it told.
 */
#include "Referees/BackgammonReferee.h"

#include "Core/Records/GameIds.h"
#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "GameLogic/Backgammon/BackgamonLogic_Douve.h"

#include "Referees/RefereedGame.h"

#include <algorithm>

namespace referees {

using enum ObjectForSend::TodoEnum;
static const RefereedGame backgammon = RefereedGame::by<BackgammonReferee>(GameIds::Backgammon);

// What the clients need to show a step before the next one may come, in seconds
static constexpr double BackgammonRollTime = 2, BackgammonMoveTime = 0.9, BackgammonPassTime = 1.7;
static constexpr int BackgammonEntryTime = 2000, BackgammonPauseTime = 3200; // in milliseconds

// Reads the round count from m_table because `table` has been moved from by then. A missing count,
// 0 or a negative one becomes 1.
BackgammonReferee::BackgammonReferee(Table table, gamelogic::Random& random)
    : GameReferee(std::move(table)),
      m_model(std::max(1, m_table.room->GameRound.value_or(1)), random, true, true) {}

void BackgammonReferee::onAdvance() {
    if (m_passToldAt && now().seconds >= *m_passToldAt) tellPass();
}

void BackgammonReferee::start() {
    // A starterChair() of 1 sets turn 0, any other sets turn 1. beginTurn reads the turn from the
    // model after SetTurn, so the order matters.
    m_model.turn = starterChair() == 1 ? 0 : 1;
    m_model.SetTurn();
    beginTurn(m_model.turn, BackgammonEntryTime);
    tellAll(Backgammon_StartGameFromServer, state());
}

void BackgammonReferee::playFor(int chair) {
    // The model already stands at the next player's turn, but the clients have not been told:
    // nothing is played until tellPass has run.
    if (m_passToldAt) return;
    const bool byBot = playsForPlayer();
    if (m_model.Douve->DouveActivity) return answerDouble(chair, m_bot.TakesDouble());
    // Nobody's stakes rise while they are away
    if (!byBot && mayDouble(chair) && m_bot.WantsDouble()) return offerDouble(chair);
    // Must be read before Next(), which carries out the step on the model itself; the cases below
    // only tell what it did.
    const auto diceBefore = m_model.GetActiveDicesData();
    const auto step = m_bot.Next();
    using Step = gamelogic::BackgammonSeatPlayer::Step;
    switch (step.kind) {
    case Step::Roll:
        return tellRoll(byBot);
    case Step::Move:
        return tellMove(chair, step.line, step.die, diceBefore, byBot);
    case Step::Done:
        beginTurn(m_model.turn);
        return tellTurn();
    case Step::Stuck:
        return resign(chair); // cannot be: but no game may hang
    }
}

// Requests

void BackgammonReferee::request(const Sender& from, const ObjectForSend& request) {
    const int chair = from.chair;
    // Requests out of turn, or from a player who is being played for, are dropped without an
    // answer, as are records that cannot be read.
    if (!isTurnOf(chair) || playsForPlayer()) return;
    const auto action = recordOf<Action>(request);
    if (!action) return;
    // Who plays on has seen the dice; told later, the pass would end the turn that begins here
    if (m_passToldAt) tellPass();
    switch (request.code()) {
    case Backgammon_ActionTakeDiceFromClient:
        return roll(chair);
    case Backgammon_ActionMoveFromClient:
        if (action->SelectedLineForClick && action->SelectedDiceIndex)
            move(chair, *action->SelectedLineForClick, *action->SelectedDiceIndex);
        return;
    case Backgammon_DoneFromClient:
        return done(chair);
    case Backgammon_UndoFromClient:
        return undo();
    case Backgammon_PlayerDouveRequest:
        return offerDouble(chair);
    case Backgammon_PlayerAcceptDouve:
        return answerDouble(chair, true);
    case Backgammon_PlayerRejectDouve:
        return answerDouble(chair, false);
    default:
        return;
    }
}

//! The model alone would let a player who has used all dice roll again instead of ending the turn. It also
//! has the winner of a round open the next one without saying so in the player's state.
bool BackgammonReferee::mayRoll(int chair) const {
    using State = gamelogic::BackgamonLogic_Player::PlayerState;
    const State state = m_model.players[chair]->playerState;
    return !m_model.Douve->DouveActivity && state != State::CanPlayNut && state != State::CanClickDone;
}

void BackgammonReferee::roll(int chair) {
    if (mayRoll(chair) && m_model.dice_manager->ClickDice(chair)) tellRoll(false);
}

void BackgammonReferee::move(int chair, int line, int die) {
    const auto diceBefore = m_model.GetActiveDicesData();
    // Mind the order of the arguments: MoveNut takes the die first, tellMove the line.
    if (m_model.dice_manager->MoveNut(die, line)) tellMove(chair, line, die, diceBefore, false);
}

void BackgammonReferee::done(int chair) {
    if (!m_model.dice_manager->ClickDone(chair)) return;
    beginTurn(m_model.turn);
    tellTurn();
}

void BackgammonReferee::undo() {
    const auto undone = m_model.dice_manager->ClickUndo();
    // Nothing was taken back, so nothing is told.
    if (!undone.Active) return;
    Action action = state();
    action.UndoData = undone;
    action.UndoActivity = mayUndo();
    tellAll(Backgammon_UndoConfirmFromServer, action);
}

bool BackgammonReferee::mayUndo() const { return !m_model.dice_manager->Selected_Nut.empty(); }

bool BackgammonReferee::mayDouble(int chair) const {
    const gamelogic::BackgamonLogic_Player& player = *m_model.players[chair];
    // Doubling must still be of use: with MaximomRound 5 and a score of 3, two points are missing,
    // so a coefficient of 1 may be doubled but 2 may not.
    return mayRoll(chair) && player.DouveTurn &&
           m_model.Douve->Coefficient < m_model.MaximomRound - player.Score;
}

void BackgammonReferee::offerDouble(int chair) {
    // Read before DouveRequest, so the offer carries the coefficient from before the request;
    // answerDouble reads it after the response.
    const int coefficient = m_model.Douve->Coefficient;
    if (!mayDouble(chair) || !m_model.Douve->DouveRequest(chair)) return;
    beginTurn(m_model.turn);
    Action action = state();
    action.DouveCoefficient = coefficient;
    action.DouveTurn = chair;
    tellAll(Backgammon_GetDouveRequest, action);
}

void BackgammonReferee::answerDouble(int chair, bool accepts) {
    if (!m_model.Douve->DouveActivity) return;
    m_model.Douve->DouveResponse(accepts);
    // A refusal ends the round without a move, hence no `last` for tellRoundEnd.
    if (!accepts) return tellRoundEnd();
    beginTurn(m_model.turn);
    Action action = state();
    action.DouveCoefficient = m_model.Douve->Coefficient;
    action.DouveTurn = chair;
    tellAll(Backgammon_GetAcceptDouveRequest, action);
}

void BackgammonReferee::resign(int chair) {
    // Chairs are 0 and 1, so 1 - chair is the opponent. The check keeps a finished game from
    // ending twice.
    if (!isOver()) tellEnd(1 - chair, state());
}

// News

void BackgammonReferee::tellRoll(bool byBot) {
    Action action = state();
    action.DiceValue0 = m_model.dice_manager->DiceValues[0];
    action.DiceValue1 = m_model.dice_manager->DiceValues[1];
    // turn() is the referee's turn and still names the roller here, even if the model has passed
    // on; beginTurn below changes that.
    action.IsBotMove = isBot(turn().chairNumber);
    action.IsBotMoveForPlayer = byBot;
    tellAll(Backgammon_ActionTakeDiceConfirmFromServer, action);
    pause(BackgammonRollTime);
    // Without a playable die the turn has passed already
    if (m_model.turn != turn().chairNumber) {
        beginTurn(m_model.turn);
        // The referee takes over the new turn at once but tells it later: a pass found at 10 s is
        // told by the first advance from 11.7 s on.
        m_passToldAt = now().seconds + BackgammonPassTime;
    }
}

void BackgammonReferee::tellMove(int mover, int line, int die, const QList<QList<int>>& diceBefore,
                                 bool byBot) {
    // The clients repeat the move on the board as it was before
    Action action = stateOf(m_model.LinesState_BeforNutMove);
    // The move may have changed the model's turn, which stateOf has filled in, so the mover is set
    // explicitly.
    action.Turn = mover;
    action.SelectedLineForClick = line;
    action.SelectedDiceIndex = die;
    action.Dices_Data = diceBefore;
    action.IsBotMove = isBot(mover);
    action.IsBotMoveForPlayer = byBot;
    pause(BackgammonMoveTime);
    // A move that wins the game is told within the end message alone. One that ends only a round
    // is told as a move first, then followed by the reset: Round 1 against an m_round of 0 shows
    // that a round is newly over.
    if (m_model.FinishGame != -1) return tellRoundEnd(action);
    tellAll(Backgammon_ActionMoveConfirmFromServer, action);
    if (m_model.Round != m_round) tellRoundEnd();
}

void BackgammonReferee::tellTurn() { tellAll(Backgammon_DoneConfirmFromServer, state()); }

void BackgammonReferee::tellPass() {
    // Cleared first, or the next advance would tell the same pass again.
    m_passToldAt.reset();
    beginTurn(m_model.turn);
    tellTurn();
}

void BackgammonReferee::tellRoundEnd(const Action& last) {
    m_round = m_model.Round;
    // FinishGame is -1 while the game goes on, otherwise the winner's chair.
    if (m_model.FinishGame == -1) {
        beginTurn(m_model.turn, BackgammonPauseTime);
        Action action = state();
        action.Player0Score = m_model.players[0]->Score;
        action.Player1Score = m_model.players[1]->Score;
        tellAll(Backgammon_ResetFromServer, action);
        return;
    }
    // An empty `last`, as after a refused double, is replaced by the present state; otherwise the
    // end carries the winning move.
    tellEnd(m_model.FinishGame, last.BoardLines_Nuts_ListIndex.isNull() ? state() : last);
}

void BackgammonReferee::tellEnd(int winner, Action last) {
    last.Turn = winner;
    last.Player0Score = m_model.players[0]->Score;
    last.Player1Score = m_model.players[1]->Score;
    QList states{GameResult::State::Lose, GameResult::State::Lose};
    // Both start as losers and the winner's entry is overwritten, so `winner` must be 0 or 1.
    states[winner] = GameResult::State::Win;
    end(Backgammon_EndGameFromServer, last, states);
}

// Brings a single user up to date: the whole state goes out as a turn message, followed by the
// open double if there is one.
void BackgammonReferee::welcome(int user) {
    using State = gamelogic::BackgamonLogic_Player::PlayerState;
    const gamelogic::BackgamonLogic_Douve& cube = *m_model.Douve;
    const auto told = [&](const gamelogic::BackgamonLogic_Player& applicant) {
        Action action = state();
        action.DouveCoefficient = cube.Coefficient;
        action.DouveTurn = applicant.index;
        return action;
    };
    // Who owns the cube may double next: as long as that is on offer, the applicant
    const auto &first = *m_model.players[0], &second = *m_model.players[1];
    const bool isFirsts = cube.DouveActivity ? cube.Applicant == &first : first.DouveTurn;
    // DouveTurn names the applicant, so the player who does not own the cube is passed: if the
    // first may double next, the second is named. At a coefficient of 1 nobody is.
    Action action = told(isFirsts ? second : first);
    if (cube.Coefficient == 1) action.DouveTurn.reset();
    action.Player0Score = first.Score;
    action.Player1Score = second.Score;
    action.DoneActivity = m_model.CurrentPlayer().playerState == State::CanClickDone;
    action.UndoActivity = mayUndo();
    tell(user, Backgammon_DoneConfirmFromServer, action);
    if (cube.DouveActivity) tell(user, Backgammon_GetDouveRequest, told(*cube.Applicant));
}

// `lines` needs three entries in this order: board, win and dead lines. Only these can come from
// an earlier moment, as in tellMove; turn, player states and dice are the model's present ones.
BackgammonReferee::Action BackgammonReferee::stateOf(const Lines& lines) const {
    Action action;
    action.RoomId = m_table.room->Id;
    action.Turn = m_model.turn;
    action.Player0State = int(m_model.players[0]->state);
    action.Player1State = int(m_model.players[1]->state);
    action.BoardLines_Nuts_ListIndex = lines[0];
    action.WinLines_Nuts_ListIndex = lines[1];
    action.DeadLines_Nuts_ListIndex = lines[2];
    action.Dices_Data = m_model.GetActiveDicesData();
    return action;
}

} // namespace referees

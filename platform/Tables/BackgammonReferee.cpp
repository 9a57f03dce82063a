#include "platform/Tables/BackgammonReferee.h"

#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "GameLogic/Backgammon/BackgamonLogic_Douve.h"

#include <algorithm>

namespace platform {

// What the clients need to show a step before the next one may come, in seconds
static constexpr double RollTime = 2, MoveTime = 0.9, DoneTime = 1.1, PassTime = 1.7;
static constexpr int EntryTime = 2000, PauseTime = 3200; // in milliseconds
static constexpr double ReadyLimit = 30, Grace = 1.5;

BackgammonReferee::BackgammonReferee(Table table, gamelogic::Random& random)
    : GameReferee(std::move(table)),
      m_model(std::max(1, m_table.room->GameRound.value_or(1)), random, true, true) {
    for (const auto& present : m_table.room->Presents)
        if (present->user && present->user->typeUser == TypeUser::Bot && present->ChairNumber < 2)
            m_isBot[*present->ChairNumber] = m_isReady[*present->ChairNumber] = true;
}

// Time

void BackgammonReferee::advance(DateTime now) {
    m_now = now;
    if (isOver()) return;
    if (!m_isStarted) {
        if (m_deadline == DateTime()) m_deadline = now.addSeconds(ReadyLimit);
        if ((m_isReady[0] && m_isReady[1]) || now >= m_deadline) start();
        return;
    }
    if (m_passToldAt && now >= *m_passToldAt) {
        m_passToldAt.reset();
        beginTurn();
        tellTurn();
    }
    if (!m_playsForPlayer && now >= m_deadline) {
        m_playsForPlayer = true;
        m_botActsAt = now;
    }
    if ((m_isBot[m_model.turn] || m_playsForPlayer) && !m_passToldAt && now >= m_botActsAt) playForBot();
}

void BackgammonReferee::start() {
    m_isStarted = true;
    const int starter = m_table.room->StarterChairNum == 1 ? 1 : 0;
    m_model.turn = 1 - starter;
    m_model.SetTurn();
    beginTurn(EntryTime);
    m_table.tellAll(message(TodoEnum::Backgammon_StartGameFromServer, state()));
}

void BackgammonReferee::beginTurn(int delay) {
    m_playsForPlayer = false;
    m_passToldAt.reset();
    m_turn = {.chairNumber = quint8(m_model.turn),
              .StartTurnDateTime = m_now,
              .LengthTurnMiliSeconds = m_table.turnLength,
              .DelayStartTurn = delay};
    m_deadline = m_now.addMilliseconds(m_table.turnLength + delay).addSeconds(Grace);
    m_botActsAt = m_now.addMilliseconds(delay).addSeconds(DoneTime);
}

void BackgammonReferee::playForBot() {
    const int chair = m_model.turn;
    const bool byBot = m_playsForPlayer;
    if (m_model.Douve->DouveActivity) return answerDouble(chair, botAcceptsDouble());
    const auto diceBefore = m_model.GetActiveDicesData();
    const auto step = m_bot.Next();
    using Step = gamelogic::BackgammonSeatPlayer::Step;
    switch (step.kind) {
    case Step::Roll:
        return tellRoll(byBot);
    case Step::Move:
        return tellMove(chair, step.line, step.die, diceBefore, byBot);
    case Step::Done:
        beginTurn();
        return tellTurn();
    case Step::Stuck:
        return resign(chair); // cannot be: but no game may hang
    }
}

//! A bot holds on unless it lies far behind in the race.
bool BackgammonReferee::botAcceptsDouble() const {
    int pips[2] = {};
    for (const gamelogic::BackgamonLogic_Nut* nut : m_model.nuts) {
        if (nut->MyLine->state == gamelogic::BackgamonLogic::NutState::Win) continue;
        const int side = int(nut->Mode);
        pips[side] += side == 0 ? 24 - nut->MyLine->index : nut->MyLine->index + 1;
    }
    const int own = m_model.turn;
    return pips[own] <= pips[1 - own] * 1.2;
}

// Requests

void BackgammonReferee::take(int chair, const ObjectForSend& request) {
    if (!gamelogic::BackgamonLogic::IsSeat(chair) || isOver()) return;
    if (request.code() == TodoEnum::Backgammon_ReadyFromClient) {
        m_isReady[chair] = true;
        return;
    }
    if (!isToMove(chair) || m_playsForPlayer || request.objectData.isEmpty()) return;
    const auto action = Serializer::TryDeserialize<Action>(request.objectData[0]);
    if (!action || action->RoomId != m_table.room->Id) return;
    switch (request.code()) {
    case TodoEnum::Backgammon_ActionTakeDiceFromClient:
        return roll(chair);
    case TodoEnum::Backgammon_ActionMoveFromClient:
        if (action->SelectedLineForClick && action->SelectedDiceIndex)
            move(chair, *action->SelectedLineForClick, *action->SelectedDiceIndex);
        return;
    case TodoEnum::Backgammon_DoneFromClient:
        return done(chair);
    case TodoEnum::Backgammon_UndoFromClient:
        return undo();
    case TodoEnum::Backgammon_PlayerDouveRequest:
        return offerDouble(chair);
    case TodoEnum::Backgammon_PlayerAcceptDouve:
        return answerDouble(chair, true);
    case TodoEnum::Backgammon_PlayerRejectDouve:
        return answerDouble(chair, false);
    default:
        return;
    }
}

//! The model alone would let a player who has used all dice roll again instead of ending the turn.
bool BackgammonReferee::mayRoll(int chair) const {
    return !m_model.Douve->DouveActivity &&
           m_model.players[chair]->playerState == gamelogic::BackgamonLogic_Player::PlayerState::CanTakeDice;
}

void BackgammonReferee::roll(int chair) {
    if (mayRoll(chair) && m_model.dice_manager->ClickDice(chair)) tellRoll(false);
}

void BackgammonReferee::move(int chair, int line, int die) {
    const auto diceBefore = m_model.GetActiveDicesData();
    if (m_model.dice_manager->MoveNut(die, line)) tellMove(chair, line, die, diceBefore, false);
}

void BackgammonReferee::done(int chair) {
    if (!m_model.dice_manager->ClickDone(chair)) return;
    beginTurn();
    tellTurn();
}

void BackgammonReferee::undo() {
    Action action = state();
    action.UndoData = m_model.dice_manager->ClickUndo();
    if (action.UndoData.Active) m_table.tellAll(message(TodoEnum::Backgammon_UndoConfirmFromServer, action));
}

void BackgammonReferee::offerDouble(int chair) {
    const int coefficient = m_model.Douve->Coefficient;
    if (!mayRoll(chair) || coefficient >= m_model.MaximomRound - m_model.players[chair]->Score ||
        !m_model.Douve->DouveRequest(chair))
        return;
    beginTurn();
    Action action = state();
    action.DouveCoefficient = coefficient;
    action.DouveTurn = chair;
    m_table.tellAll(message(TodoEnum::Backgammon_GetDouveRequest, action));
}

void BackgammonReferee::answerDouble(int chair, bool accepts) {
    if (!m_model.Douve->DouveActivity) return;
    m_model.Douve->DouveResponse(accepts);
    if (!accepts) return tellRoundEnd();
    beginTurn();
    Action action = state();
    action.DouveCoefficient = m_model.Douve->Coefficient;
    action.DouveTurn = chair;
    m_table.tellAll(message(TodoEnum::Backgammon_GetAcceptDouveRequest, action));
}

void BackgammonReferee::resign(int chair) {
    if (!isOver()) tellEnd(1 - chair, state());
}

// News

void BackgammonReferee::tellRoll(bool byBot) {
    Action action = state();
    action.DiceValue0 = m_model.dice_manager->DiceValues[0];
    action.DiceValue1 = m_model.dice_manager->DiceValues[1];
    action.IsBotMove = m_isBot[m_turn.chairNumber];
    action.IsBotMoveForPlayer = byBot;
    m_table.tellAll(message(TodoEnum::Backgammon_ActionTakeDiceConfirmFromServer, action));
    m_botActsAt = m_now.addSeconds(RollTime);
    // Without a playable die the turn has passed already
    if (m_model.turn != m_turn.chairNumber) {
        beginTurn();
        m_passToldAt = m_now.addSeconds(PassTime);
    }
}

void BackgammonReferee::tellMove(int mover, int line, int die, const QList<QList<int>>& diceBefore,
                                 bool byBot) {
    // The clients repeat the move on the board as it was before
    Action action = stateOf(m_model.LinesState_BeforNutMove);
    action.Turn = mover;
    action.SelectedLineForClick = line;
    action.SelectedDiceIndex = die;
    action.Dices_Data = diceBefore;
    action.IsBotMove = m_isBot[mover];
    action.IsBotMoveForPlayer = byBot;
    m_botActsAt = m_now.addSeconds(MoveTime);
    if (m_model.FinishGame != -1) return tellRoundEnd(action);
    m_table.tellAll(message(TodoEnum::Backgammon_ActionMoveConfirmFromServer, action));
    if (m_model.Round != m_round) tellRoundEnd();
}

void BackgammonReferee::tellTurn() {
    m_table.tellAll(message(TodoEnum::Backgammon_DoneConfirmFromServer, state()));
}

void BackgammonReferee::tellRoundEnd(const Action& last) {
    m_round = m_model.Round;
    if (m_model.FinishGame == -1) {
        beginTurn(PauseTime);
        Action action = state();
        action.Player0Score = m_model.players[0]->Score;
        action.Player1Score = m_model.players[1]->Score;
        m_table.tellAll(message(TodoEnum::Backgammon_ResetFromServer, action));
        return;
    }
    tellEnd(m_model.FinishGame, last.BoardLines_Nuts_ListIndex.isNull() ? state() : last);
}

void BackgammonReferee::tellEnd(int winner, Action last) {
    last.Turn = winner;
    last.Player0Score = m_model.players[0]->Score;
    last.Player1Score = m_model.players[1]->Score;
    QList states{GameResult::State::Lose, GameResult::State::Lose};
    states[winner] = GameResult::State::Win;
    ObjectForSend end = message(TodoEnum::Backgammon_EndGameFromServer, last);
    end.addPayload(Serializer::Serialize(finish(states)), QStringLiteral("List"));
    m_table.tellAll(end);
}

void BackgammonReferee::welcome(int user) {
    if (m_isStarted && !isOver())
        m_table.tell(user, message(TodoEnum::Backgammon_DoneConfirmFromServer, state()));
}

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

ObjectForSend BackgammonReferee::message(TodoEnum code, const Action& action) const {
    ObjectForSend result(code);
    result.addPayload(Serializer::Serialize(action), ObjectForSend::typeName<Action>());
    result.addPayload(Serializer::Serialize(m_turn), ObjectForSend::typeName<TurnObject>());
    return result;
}

} // namespace platform

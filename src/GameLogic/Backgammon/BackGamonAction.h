#pragma once

#include "BackgamonLogic_Undo_Data.h"

#include "Core/Records/Field.h"

namespace gamelogic {

//! What every backgammon message carries, in both directions. Lines, checkers, dice and sides are numbered as
//! in the rules model. Of the members, each message fills those that it needs.
struct BackGamonAction {
    Q_GADGET
public:
    using Lists = List<QList<int>>;

    FIELD(qint64, Id) = 0;
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<DateTime>, ActionDateTime);
    FIELD(std::optional<int>,
          Turn); //!< to move; at the end of a game its winner, after a round the next starter
    FIELD(std::optional<int>, DiceValue0);
    FIELD(std::optional<int>, DiceValue1);
    FIELD(std::optional<int>, SelectedLineForClick); //!< the line that a checker leaves
    FIELD(std::optional<int>, SelectedNutForClick);
    FIELD(std::optional<bool>, UndoActivity);
    FIELD(std::optional<bool>, DoneActivity);
    FIELD(std::optional<int>, Player0State);
    FIELD(std::optional<int>, Player1State);
    FIELD(std::optional<int>, SelectedDiceIndex);
    FIELD(std::optional<int>, DouveCoefficient);
    FIELD(std::optional<int>, DouveTurn); //!< who offered the double
    FIELD(std::optional<int>, Player0Score);
    FIELD(std::optional<int>, Player1Score);
    FIELD(bool, IsBotMove) = false;
    FIELD(bool, IsBotMoveForPlayer) = false; //!< a bot plays for an absent player
    FIELD(Lists, BoardLines_Nuts_ListIndex); //!< checkers of each board line, bottom first
    FIELD(Lists, WinLines_Nuts_ListIndex);   //!< the trays, by side
    FIELD(Lists, DeadLines_Nuts_ListIndex);  //!< the bars, by side
    FIELD(Lists, Dices_Data);                //!< indices, then values of the dice left to play
    FIELD(::gamelogic::BackgamonLogic_Undo_Data, UndoData);
};

} // namespace gamelogic

#pragma once

#include "BackgamonLogic_DiceManager.h"

namespace gamelogic {

//! Plays a seat as a user would click, without judging positions: always the rearmost checker that the die
//! can move. The caller waits between the steps as long as it likes.
class BackgamonLogicplayer_bot {
public:
    //! What the seat has to do next; the numbers of the client's requests.
    enum Action : int { TakeDice = 1902, MoveChecker = 1904, Done = 1906, GameOver = 1999 };

    BackgamonLogicplayer_bot(BackgamonLogic_Player& player, BackgamonLogic& head)
        : player(player), head(head) {}

    int SetBotState();
    //! Rolls, or ends the turn once this bot has rolled. The caller clears ClickDices at the start of each
    //! turn.
    void Play_Bot();
    bool _Bot_ClickDone();
    bool _Bot_ClickDice();
    //! The line to leave by a die of that value, or by the first playable die for -1. Returns -1 when there
    //! is none, which `PlayerCantPlayAnyNut` tells apart from white's bar.
    int _Bot_ClickLine(int dice = -1);
    //! Has no effect.
    void _Bot_MoveNut(int) {}
    //! Marks a die as playable by the moves on the board alone.
    void SetDiceModeSingle(BackgamonLogic_Dice& dice);

    BackgamonLogic_Player& player;
    BackgamonLogic& head;
    bool ClickDices = false;
    bool PlayerCantPlayAnyNut = false;
    int SelectedDiceIndex = 0;
    int SelectedLineForClick = 0;
    QStringList BotBehaviour;

private:
    std::vector<BackgamonLogic_Line*> Lines() const;
};

} // namespace gamelogic

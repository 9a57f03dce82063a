#pragma once

#include "GameLogic/Backgammon/BackgamonLogic.h"
#include "GameLogic/Backgammon/BackgamonLogicBot.h"
#include "GameLogic/Backgammon/BackgamonLogic_Board.h"
#include "GameLogic/Backgammon/BackgamonLogic_DiceBlockerInNextMove.h"
#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"
#include "GameLogic/Backgammon/BackgamonLogic_Douve.h"

#include <algorithm>
#include <map>

using namespace gamelogic;
using DiceMode = BackgamonLogic_Dice::DiceMode;
using NutState = BackgamonLogic::NutState;
using Nutmode = BackgamonLogic::Nutmode;
using PlayerState = BackgamonLogic_Player::PlayerState;

constexpr int white = 0;
constexpr int black = 1;

//! Checkers by line, also -1 and 24 for the side's own bar; those not named have been borne off.
using Side = std::map<int, int>;

//! A match whose positions and rolls a test sets.
struct BackgammonTable {
    explicit BackgammonTable(int target = 5) : model(target, random) { model.turn = white; }

    void set(const Side& whites, const Side& blacks, int turn = white) {
        for (const auto* lines : {&model.board_lines, &model.win_lines, &model.dead_lines})
            for (auto* line : *lines)
                line->nuts.clear();
        place(white, whites);
        place(black, blacks);
        model.FalseKillers();
        model.DeActiveLines();
        model.SetPlayersStates();
        model.turn = turn;
    }

    bool roll(int first, int second) { return dice().ClickDice(model.turn, first, second); }

    //! Moves by the first die in play of that value.
    bool move(int line, int value) {
        for (const auto* die : dice().Active_Dices)
            if (die->dice == value) return dice().MoveNut(die->index, line);
        return false;
    }

    //! The lines that may move by a die, the mover's bar included.
    std::vector<int> lines(int value) {
        dice().Active_Lines(value);
        std::vector<int> active;
        for (const auto* line : model.board_lines)
            if (line->Active) active.push_back(line->index);
        const auto* bar = model.dead_lines[model.turn];
        if (bar->Active && !bar->nuts.empty()) active.push_back(bar->index);
        return active;
    }

    int count(int line) const { return static_cast<int>(model.board_lines[line]->nuts.size()); }
    BackgamonLogic_DiceManager& dice() { return *model.dice_manager; }
    PlayerState state(int seat) const { return model.players[seat]->playerState; }
    void makeKiller(int line) { model.board_lines[line]->Top()->Killer = true; }

    SeededRandom random{7};
    BackgamonLogic model;

private:
    void place(int seat, const Side& side) {
        auto& player = *model.players[seat];
        auto nut = player.nuts.begin();
        const auto put = [&](BackgamonLogic_Line* line) {
            (*nut)->MyLine = line;
            line->nuts.push_back(*nut++);
        };
        for (const auto& [index, checkers] : side)
            for (int i = 0; i < checkers; ++i)
                put(index >= 0 && index < 24 ? model.board_lines[index] : player.DeadLine);
        while (nut != player.nuts.end())
            put(player.Vectory_line);
    }
};

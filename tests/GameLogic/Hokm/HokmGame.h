#pragma once

#include "GameLogic/Hokm/HokmeLogic.h"

#include <vector>

using namespace gamelogic;
using CardMode = HokmeLogic::CardMode;

constexpr int Pik = 0, Khesht = 1, Ghishniz = 2, Del = 3;
constexpr int Jack = 11, Queen = 12, King = 13, Ace = 14;

//! The number of a card, its rank written as on its face.
constexpr int card(int suit, int rank) { return (3 - suit) * 13 + rank - 2; }

//! A game whose hands a test sets.
struct HokmGame {
    explicit HokmGame(int target = 7, int seed = 5) : random(seed), model(target, random) {}

    //! Gives the chairs their hands, names the trump and lets `starter` lead.
    void set(const std::vector<std::vector<int>>& hands, int mode, int starter = 0) {
        model.RestartCards();
        model.SarasOrNaras = false;
        for (int chair = 0; chair < int(hands.size()); ++chair)
            for (const int index : hands[chair]) {
                model.Cards[index].MyPlayer = chair;
                model.Users[chair].Cards.push_back(&model.Cards[index]);
            }
        model.UserTurn = starter;
        model.PickNormalHokme(mode);
    }

    int play(int index) { return model.table.PutCardOnTable(index); }

    SeededRandom random;
    HokmeLogic model;
};

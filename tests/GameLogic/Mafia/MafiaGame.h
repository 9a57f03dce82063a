#pragma once

#include "GameLogic/Mafia/MafiaRequests.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace gamelogic;
using enum MessageCodes::TodoEnum;
using GameState = MafiaLogic::GameState;
using GameTeams = MafiaLogic::GameTeams;
using MafiaNightAct = MafiaLogic::MafiaNightAct;
using PlayerRole = Mafia_Player::PlayerRole;
using PlayerGameState = Mafia_Player::PlayerGameState;
using testing::ElementsAre;
using testing::IsEmpty;

//! A game whose seats have the roles in the usual order.
struct MafiaGame {
    enum Seat : quint8 {
        Citizen,
        OtherCitizen,
        Armored,
        Sniper,
        Reporter,
        Detective,
        Doctor,
        Mafia,
        Negotiator,
        Godfather,
    };

    SeededRandom random{1};
    MafiaLogicInterface logic{random};
    MafiaLogic& game = logic._logic;

    Mafia_Player& player(int seat) { return *game.Seat(seat); }
    bool alive(int seat) { return player(seat).IsAlive(); }
    void endTurn() { ASSERT_TRUE(logic.EndPlayerTurn(quint8(logic.GetCurrentTurn()))); }
    //! Lets time pass, with nobody doing anything, until a phase of a day.
    void pass(int day, GameState phase) {
        for (int i = 0; i < 1000 && (game.Day != day || game.gameState != phase); ++i) {
            if (game.gameState == GameState::Night)
                logic.EndNight();
            else if (game.gameState == GameState::Inquiry)
                logic.EndInquiry();
            else
                endTurn();
        }
        ASSERT_EQ(game.Day, day);
        ASSERT_EQ(game.gameState, phase);
    }
    //! Somebody who is gone before the test begins.
    void remove(int seat) { player(seat).Die(PlayerGameState::Killed); }
    void vote(std::initializer_list<int> voters) {
        for (const int voter : voters)
            EXPECT_TRUE(logic.SendVoteRequest(quint8(voter))) << voter;
    }
    //! Ends turns until a seat has the turn in a phase.
    void passTo(GameState phase, int seat) {
        for (int i = 0; i < 100 && (game.gameState != phase || logic.GetCurrentTurn() != seat); ++i)
            endTurn();
        ASSERT_EQ(game.gameState, phase);
        ASSERT_EQ(logic.GetCurrentTurn(), seat);
    }
    NightActionResult act(int actor, int target) {
        return logic.SubmitNightTarget(quint8(actor), quint8(target)).value_or(NightActionResult());
    }
};

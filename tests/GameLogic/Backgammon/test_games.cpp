#include "BackgammonTable.h"

#include "GameLogic/Backgammon/BackgammonSeatPlayer.h"
#include "GameLogic/Backgammon/Nets/MoveGen.h"

#include <gtest/gtest.h>

#include <atomic>
#include <mutex>
#include <thread>

namespace {

using Step = BackgammonSeatPlayer::Step;

//! Plays one game of random moves, chosen under the ordinary rules, which know nothing of killers.
struct RandomGame {
    explicit RandomGame(int seed) : random(seed), model(1, random), player(model) {}

    //! What went wrong, or nothing.
    std::string play() {
        while (model.FinishGame == -1) {
            const int seat = model.GetTurn();
            if (++turns > 5000) return "the game does not end";
            if (player.Next().kind != Step::Roll) return "no roll";
            const auto& values = dice().DiceValues;
            const auto plans = VelkPlyNet::MoveGen::Generate(board(seat), values[0], values[1]);
            if (plans.empty() != (model.turn != seat)) return "a pass with a legal move, or none without";
            if (!plans.empty())
                if (auto fault = playTurn(seat, plans[random.range(0, static_cast<int>(plans.size()))]);
                    !fault.empty())
                    return fault;
        }
        return {};
    }

    int refusals = 0;
    int turns = 0;

private:
    BackgamonLogic_DiceManager& dice() { return *model.dice_manager; }

    std::string playTurn(int seat, const VelkPlyNet::LegalMove& plan) {
        const int rounds = model.Round;
        const auto start = model.GetAllLinesData();
        for (int i = 0; i < plan.Count; ++i) {
            const int from = plan.Step[2 * i];
            const int line = seat == white ? 23 - from : from;
            const int value = from - plan.Step[2 * i + 1];
            const auto die = std::ranges::find(dice().Active_Dices, value, &BackgamonLogic_Dice::dice);
            if (die == dice().Active_Dices.end()) return "a planned die is not in play";
            if (!dice().MoveNut((*die)->index, line)) {
                ++refusals;
                if (line < 0 || line > 23 || !model.board_lines[line]->Top()->Killer)
                    return "a step was refused, and not because of a killer";
                break;
            }
            if (model.Round != rounds) return {};
            if (auto fault = count(); !fault.empty()) return fault;
        }
        if (random.range(0, 4) == 0) {
            while (dice().ClickUndo().Active) {
            }
            if (model.GetAllLinesData() != start) return "undo left a checker elsewhere";
        }
        // Whatever is left to play is played from the rear
        for (Step step; (step = player.Next()).kind != Step::Done;) {
            if (step.kind != Step::Move) return "the turn cannot end";
            if (model.Round != rounds) return {};
            if (auto fault = count(); !fault.empty()) return fault;
        }
        return model.turn == 1 - seat ? std::string() : "the turn did not pass";
    }

    std::string count() const {
        std::array<int, 2> checkers{};
        for (const auto* lines : {&model.board_lines, &model.win_lines, &model.dead_lines})
            for (const auto* line : *lines)
                for (const auto* nut : line->nuts) {
                    if (nut->MyLine != line || nut->Mode != line->nuts.front()->Mode)
                        return "a misplaced checker";
                    ++checkers[nut->MyPlayer->index];
                }
        return checkers == std::array{15, 15} ? std::string() : "a checker was lost";
    }

    VelkPlyNet::Board board(int mover) const {
        VelkPlyNet::Board board{};
        for (int seat = 0; seat < 2; ++seat) {
            auto& side = board[seat == mover ? 1 : 0];
            for (const auto* nut : model.players[seat]->nuts) {
                if (nut->MyLine->state == NutState::Dead)
                    ++side[24];
                else if (nut->MyLine->state == NutState::InBoard)
                    ++side[seat == white ? 23 - nut->MyLine->index : nut->MyLine->index];
            }
        }
        return board;
    }

    SeededRandom random;
    BackgamonLogic model;
    BackgammonSeatPlayer player;
};

TEST(BackgammonGames, EndWithEveryCheckerAccountedFor) {
#if defined(__SANITIZE_ADDRESS__)
    constexpr int games = 500;
#else
    constexpr int games = 10000;
#endif
    std::atomic<int> next = 0, refusals = 0;
    std::mutex gate;
    std::string faults;
    {
        std::vector<std::jthread> threads;
        for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
            threads.emplace_back([&] {
                for (int seed; (seed = next++) < games;) {
                    RandomGame game(seed);
                    const std::string fault = game.play();
                    refusals += game.refusals;
                    if (fault.empty()) continue;
                    const std::lock_guard lock(gate);
                    if (faults.size() < 1000)
                        faults += "game " + std::to_string(seed) + ", turn " + std::to_string(game.turns) +
                                  ": " + fault + "\n";
                }
            });
    }
    EXPECT_EQ(faults, "");
    EXPECT_GT(refusals, 0) << "killers should have come up";
}

} // namespace

/*
 * Holds the table of bots that can be chosen by name and a trial that shows whether one can think.
 * Each entry pairs a name with a function that seats the bot in a match.
 */
#include "Bots.h"

#include "GameLogic/Backgammon/BackgamonLogicBot.h"

#include <algorithm>
#include <stdexcept>

using gamelogic::BackgamonLogic;
using Difficulty = gamelogic::BackgamonLogicBot_Difficulty;

namespace {

NamedBot evaluator(std::string name, bool plyNet, bool outcomeNet, Difficulty difficulty) {
    // The settings are captured by value because the function outlives this call.
    return {std::move(name), [=](BackgamonLogic& match, int seat) {
                match.SetPlayerBot(seat, plyNet, outcomeNet, difficulty);
            }};
}

} // namespace

const std::vector<NamedBot>& namedBots() {
    // Built once and kept for the whole run, so the pointers that findBot returns stay valid.
    static const std::vector<NamedBot> bots{
        evaluator("outcome-hard", false, true, Difficulty::Hard),
        evaluator("outcome-normal", false, true, Difficulty::Normal),
        evaluator("outcome-easy", false, true, Difficulty::easy),
        evaluator("plynet", true, false, Difficulty::Hard),
        evaluator("heuristic-hard", false, false, Difficulty::Hard),
        evaluator("heuristic-normal", false, false, Difficulty::Normal),
        evaluator("heuristic-easy", false, false, Difficulty::easy),
        {"rearmost", [](BackgamonLogic&, int) {}}, // what a seat without a move bot does
    };
    return bots;
}

const NamedBot* findBot(const std::string& name) {
    const auto found = std::ranges::find(namedBots(), name, &NamedBot::name);
    return found == namedBots().end() ? nullptr : &*found;
}

void tryOut(const NamedBot& bot) {
    gamelogic::SeededRandom random(0);
    BackgamonLogic match(1, random);
    bot.seat(match, 0);
    // Seat 0 is given the turn before the roll, so that the bot under trial is the one to choose a
    // play.
    match.turn = 0;
    match.dice_manager->ClickDice(0);
    const auto& thinker = match.players[0]->_AiBot;
    // A seat without a thinker, such as that of "rearmost", passes; one that has a thinker but
    // chose no move fails with the thinker's text.
    if (thinker && thinker->SelectedMove.Moves.isEmpty())
        throw std::runtime_error(bot.name + ": " + thinker->LastPlyNetPlay.Text.toStdString());
}

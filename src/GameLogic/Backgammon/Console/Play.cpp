/*
 * Runs a match at the console, either between two bots or between a person and a bot. Both loops
 * go on until FinishGame names a winner, taking one step at a time through botStep or personStep.
 * Each step notes the seat and the round before it acts, and reportChange compares them with the
 * match afterwards to find a pass or the end of a round.
 */
#include "Play.h"

#include "BoardText.h"

#include "GameLogic/Backgammon/BackgammonSeatPlayer.h"
#include "GameLogic/Backgammon/BackgamonLogic_DiceManager.h"

#include <iostream>
#include <sstream>

using namespace gamelogic;
using Step = BackgammonSeatPlayer::Step;

namespace {

constexpr const char* colours[] = {"white", "black"};

std::string diceText(const BackgamonLogic& match) {
    std::string text;
    for (const BackgamonLogic_Dice* die : match.dice_manager->Active_Dices)
        text += (text.empty() ? "" : " ") + std::to_string(die->dice) + (die->IsUsable() ? "" : "(blocked)");
    return text;
}

//! Prints what a step changed beyond itself: a pass, the end of a round or of the match.
void reportChange(const BackgamonLogic& match, int seat, int round, bool rolled) {
    // The turn names the winner here, which relies on the winner holding it once the round number
    // has changed.
    if (match.Round != round)
        std::cout << boardText(match) << colours[match.turn] << " wins the round\n";
    else if (rolled && match.turn != seat)
        std::cout << colours[seat] << " cannot move\n";
    if (match.FinishGame != -1) std::cout << colours[match.FinishGame] << " wins the match\n";
}

void botStep(BackgamonLogic& match, BackgammonSeatPlayer& player) {
    // Taken before the step, since Next can pass the turn or start another round.
    const int seat = match.GetTurn();
    const int round = match.Round;
    const Step step = player.Next();
    // A reference, so the Roll case prints the values that Next has just rolled.
    const auto& values = match.dice_manager->DiceValues;
    switch (step.kind) {
    case Step::Roll:
        std::cout << colours[seat] << " rolls " << values[0] << "-" << values[1] << '\n';
        break;
    case Step::Move: {
        const auto& dice = match.dice_manager->DiceOf(seat);
        // Die indexes run from 0 to 7 over both seats, while DiceOf holds the four of one seat:
        // black's die 6 is entry 6 % 4 = 2.
        std::cout << "  " << step.line << " by " << dice[step.die % dice.size()]->dice
                  << (step.refused ? " (its plan was refused)" : "") << '\n';
        break;
    }
    case Step::Done:
        std::cout << boardText(match);
        break;
    case Step::Stuck:
        // Without this the loop of the match would ask the same bot forever.
        throw std::runtime_error("the bot cannot go on");
    }
    reportChange(match, seat, round, step.kind == Step::Roll);
}

constexpr const char* help =
    "roll | LINE VALUE (move from a line, -1 for the bar, by a die) | undo | done | quit\n";

//! False when the person has left.
bool personStep(BackgamonLogic& match) {
    BackgamonLogic_DiceManager& dice = *match.dice_manager;
    const int seat = match.turn;
    const int round = match.Round;
    std::cout << "[" << diceText(match) << "] > " << std::flush;
    std::string input;
    // The end of the input counts as leaving, just like "quit".
    if (!std::getline(std::cin, input) || input == "quit") return false;

    bool accepted = false;
    if (input == "roll") {
        accepted = dice.ClickDice(seat);
        if (accepted) std::cout << "You roll " << dice.DiceValues[0] << "-" << dice.DiceValues[1] << '\n';
    } else if (input == "undo") {
        accepted = dice.ClickUndo().Active;
    } else if (input == "done") {
        accepted = dice.ClickDone(seat);
    } else {
        int line = 0;
        int value = 0;
        // Anything that does not begin with two whole numbers gets the help text and leaves the
        // match untouched.
        if (!(std::istringstream(input) >> line >> value)) {
            std::cout << help;
            return true;
        }
        // The person names a value but MoveNut wants an index, so the first unspent die of that
        // value is taken. A value that is not among the dice leaves the request refused.
        for (const BackgamonLogic_Dice* die : dice.Active_Dices)
            if (die->dice == value) {
                accepted = dice.MoveNut(die->index, line);
                break;
            }
    }
    if (!accepted)
        std::cout << "Not now.\n";
    else if (input != "roll")
        std::cout << boardText(match);
    reportChange(match, seat, round, accepted && input == "roll");
    return true;
}

} // namespace

void watchMatch(const NamedBot& white, const NamedBot& black, int target, std::uint64_t seed) {
    SeededRandom random(seed);
    BackgamonLogic match(target, random);
    white.seat(match, 0);
    black.seat(match, 1);
    BackgammonSeatPlayer player(match);
    std::cout << boardText(match);
    while (match.FinishGame == -1)
        botStep(match, player);
}

void playMatch(const NamedBot& bot, int target, std::uint64_t seed) {
    SeededRandom random(seed);
    BackgamonLogic match(target, random);
    bot.seat(match, 1);
    BackgammonSeatPlayer player(match);
    std::cout << help << boardText(match) << colours[match.GetTurn()] << " begins; you are white\n";
    while (match.FinishGame == -1) {
        // Only black's turns go to the bot player; white's are read from the console.
        if (match.turn == 1)
            botStep(match, player);
        else if (!personStep(match))
            return;
    }
}

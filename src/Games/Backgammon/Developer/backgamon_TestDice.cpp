/*
 * Lets a developer fix the dice of an offline table and step through the bot's strengths. Both
 * work directly on the running game: the dice go into the manager, and the strength is changed
 * inside the bot of player 1 through the pointer from botDifficulty. The label and its colour are
 * then animated to match by show.
 */
#include "Games/Backgammon/Developer/backgamon_TestDice.h"

#include "GameLogic/Backgammon/BackgamonLogicBot.h"
#include "Games/Backgammon/backgamon_manager.h"
#include "Host/Motion/Tween.h"

using Difficulty = gamelogic::BackgamonLogicBot_Difficulty;

// Null without a table or a local server, and the callers take that to mean that there is no bot.
static Difficulty* botDifficulty() {
    const backgamon_manager* head = backgamon_manager::head;
    return head && head->server ? &head->server->players[1]->_AiBot->_difficulty : nullptr;
}

void backgamon_TestDice::SetDicesValues(const QString& Dice_0, const QString& Dice_1) {
    backgamon_manager* head = backgamon_manager::head;
    if (!head || head->isOnline()) {
        qWarning("There is no table whose dice can be fixed.");
        return;
    }
    bool isNumber0 = false, isNumber1 = false;
    const int dice0 = Dice_0.toInt(&isNumber0), dice1 = Dice_1.toInt(&isNumber1);
    const auto canRoll = [](int value) { return value == -1 || (value >= 1 && value <= 6); };
    // Both values are checked before either is stored, so one bad entry leaves the old pair in
    // place. Empty text isn't a number and is refused; 0 and 7 are too.
    if (!isNumber0 || !isNumber1 || !canRoll(dice0) || !canRoll(dice1)) {
        qWarning("مقدار تاس باید عدد صحیح باشد.");
        return;
    }
    head->dice_0 = dice0;
    head->dice_1 = dice1;
}

// Goes round from easy to Normal to Hard and back to easy, and does nothing unless it is seat 0's
// turn.
void backgamon_TestDice::SetBotDifficulty() {
    Difficulty* difficulty = botDifficulty();
    if (!difficulty || backgamon_manager::head->turn != 0) return;
    *difficulty = *difficulty == Difficulty::Hard     ? Difficulty::easy
                  : *difficulty == Difficulty::Normal ? Difficulty::Hard
                                                      : Difficulty::Normal;
    show(duration);
}

bool backgamon_TestDice::hasBot() { return botDifficulty(); }

void backgamon_TestDice::onShown() { show(0); }

void backgamon_TestDice::show(double seconds) {
    // Stops a change still being typed, which would otherwise go on writing its old text over the
    // new one.
    host::tween::kill(this);
    const Difficulty* difficulty = botDifficulty();
    if (!difficulty) return set(textBotDifficulty, {});
    const auto [name, colour] = *difficulty == Difficulty::Hard ? std::pair("Hard", colorDifficulty_Hard)
                                : *difficulty == Difficulty::Normal
                                    ? std::pair("Normal", colorDifficulty_Normal)
                                    : std::pair("Easy", colorDifficulty_Easy);
    const QString text = QString::fromLatin1(name);
    host::tween::value(this, 0, double(text.size()), seconds,
                       [this, text](double typed) { set(textBotDifficulty, text.left(int(typed))); });
    host::tween::color(this, colour, seconds, "colour");
}

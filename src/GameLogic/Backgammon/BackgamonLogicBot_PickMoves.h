#pragma once

#include "BackgamonLogicBot_BotMove.h"

#include <vector>

namespace gamelogic {

class BackgamonLogicBot;

//! Chooses among the scored candidates of a heuristic bot: the harder, the better the move.
class BackgamonLogicBot_PickMoves {
public:
    //! `HumanMistake` is the percentage of overlooked terms in the scoring. `ScoreRange` varies the bot's
    //! weights at once.
    explicit BackgamonLogicBot_PickMoves(BackgamonLogicBot& Head, float Difficulty = 100,
                                         float HumanMistake = 0, bool ScoreRange = false);

    //! Reduces the candidates to the longest ones and picks the bot's next move among them. Without
    //! candidates the last choice stays.
    void PickMove();
    //! Nothing for an empty list.
    std::optional<BackgamonLogicBot_BotMove>
    PickByDifficulty(std::vector<BackgamonLogicBot_BotMove> Moves) const;
    bool HumanMistakeChance();
    //! Varies each weight of the scoring by up to a fifth, so that two bots differ a little.
    void SetRangeTo_SetScoreToBotMove_Weights_Scores();
    int ChangeBy20Percent(int value);

    BackgamonLogicBot& head;
    float difficulty;
    float humanMistake;
    bool scoreRange;
};

} // namespace gamelogic

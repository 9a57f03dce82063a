#pragma once

#include "Referees/GameReferee.h"

#include <memory>

namespace referees {

//! A game that a server can referee. Each referee registers its own, in its source file:
//!
//!     static const RefereedGame backgammon = RefereedGame::by<BackgammonReferee>(
//!         GameIds::Backgammon, TodoEnum::Backgammon_StartGameFromServer,
//!         TodoEnum::Backgammon_ReadyFromClient);
class RefereedGame {
public:
    using TodoEnum = ObjectForSend::TodoEnum;
    using Make = std::function<std::unique_ptr<GameReferee>(Table, RandomSource&)>;

    //! The game's messages have the codes from `first` to `last`.
    template <class Referee>
    static RefereedGame by(int game, TodoEnum first, TodoEnum last) {
        return {game, first, last, [](Table table, RandomSource& random) {
                    return std::make_unique<Referee>(std::move(table), random);
                }};
    }
    RefereedGame(int game, TodoEnum first, TodoEnum last, Make make);

    static const QList<RefereedGame>& all();
    //! By online id; null for a game without a referee.
    static const RefereedGame* find(int game);

    int game;
    TodoEnum first, last;
    Make make;

private:
    static QList<RefereedGame>& list();
};

} // namespace referees

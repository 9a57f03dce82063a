#pragma once

#include "Referees/GameReferee.h"

#include <memory>

namespace referees {

//! A game that a server can referee. Each referee registers its own, in its source file:
//!
//!     static const RefereedGame game = RefereedGame::by<BackgammonReferee>(GameIds::Backgammon);
class RefereedGame {
public:
    using Make = std::function<std::unique_ptr<GameReferee>(Table, RandomSource&)>;

    template <class Referee>
    static RefereedGame by(int game) {
        return {game, [](Table table, RandomSource& random) {
                    return std::make_unique<Referee>(std::move(table), random);
                }};
    }
    RefereedGame(int game, Make make);

    static const QList<RefereedGame>& all();
    //! By online id; null for a game without a referee.
    static const RefereedGame* find(int game);

    int game;
    Make make;

private:
    static QList<RefereedGame>& list();
};

} // namespace referees

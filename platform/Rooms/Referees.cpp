#include "platform/Rooms/Referees.h"

#include "platform/Tables/BackgammonReferee.h"

namespace platform {

template <class Referee>
static std::unique_ptr<GameReferee> make(Table table, RandomSource& random) {
    return std::make_unique<Referee>(std::move(table), random);
}

const QList<RefereedGame>& refereedGames() {
    using enum RefereedGame::TodoEnum;
    static const QList<RefereedGame> games = {
        {7, Backgammon_StartGameFromServer, Backgammon_ReadyFromClient, Backgammon_ReadyFromClient,
         make<BackgammonReferee>},
    };
    return games;
}

const RefereedGame* refereedGame(int game) {
    for (const RefereedGame& known : refereedGames())
        if (known.game == game) return &known;
    return nullptr;
}

} // namespace platform

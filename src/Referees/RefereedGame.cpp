#include "Referees/RefereedGame.h"

namespace referees {

RefereedGame::RefereedGame(int game, Make make) : game(game), make(std::move(make)) { list().append(*this); }

QList<RefereedGame>& RefereedGame::list() {
    static QList<RefereedGame> games; // made on first use: referees register before main()
    return games;
}

const QList<RefereedGame>& RefereedGame::all() { return list(); }

const RefereedGame* RefereedGame::find(int game) {
    for (const RefereedGame& known : all())
        if (known.game == game) return &known;
    return nullptr;
}

} // namespace referees

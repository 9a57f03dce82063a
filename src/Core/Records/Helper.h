#pragma once

#include "Core/Records/Chest.h"
#include "Core/Records/Decimal.h"
#include "Core/Records/Game.h"

//! Texts for numbers and games, and the way from a game to its chests and their prizes.
namespace Helper {

//! Plain digits without grouping, at most sixteen after the point; "0" for an absent number.
QString FormatNumber(const Decimal& number);
template <class T>
QString FormatNumber(const std::optional<T>& number) {
    return FormatNumber(Decimal(number.value_or(0)));
}

//! The Persian name of a game; both its ids, the online and the offline one, have it. Empty for an unknown
//! one.
QString GetFarsiGameName(int gameId);

//! The rows that name a chest of this game, in the catalogue's order; null without a game.
List<ChestGame> GetChestGameListFromGame(const Game* game, const List<ChestGame>& catalogue);
//! The chests that the rows name, in the order of the chest catalogue; one that two rows name comes twice.
List<Chest> GetChestListFromChestGameList(const List<ChestGame>& rows, const List<Chest>& catalogue);
//! The prizes of the chests, in the order of their catalogue, once for each chest given.
List<ChestDetail> GetChestDetailListFromChestList(const List<Chest>& chests,
                                                  const List<ChestDetail>& catalogue);

} // namespace Helper

/*
 * Turns numbers and game ids into display text, and follows a game to its prizes in three lookups.
 * The chest functions chain: the rows found for a game select the chests, and these select the
 * details. All three filter a catalogue through pick(), so the order comes from the catalogue and
 * a null input stays null down the chain.
 */
#include "Core/Records/Helper.h"

#include "Core/Records/GameFacts.h"

#include <algorithm>
#include <array>

QString Helper::FormatNumber(const Decimal& number) { return QString::fromStdString(number.toShortText()); }

QString Helper::GetFarsiGameName(int gameId) {
    static const std::array Names{
        u"دوز", u"مار و پله", u"منچ",      u"تخته نرد", u"حکم", u"شلم", u"اسپید", u"بی دل", u"چهاربرگ",
        u"ریم", u"21",        u"هفت خبیث", u"اونو",     u"",    u"",    u"",      u"مافیا",
    };
    // Two consecutive ids share a name: 3 and 4 both give index 1. Ids 27 to 32 meet empty entries
    // and go on to GameFacts.
    if (gameId >= 1 && gameId <= int(Names.size()) * 2)
        if (const char16_t* name = Names[(gameId - 1) / 2]; *name) return QString::fromUtf16(name);
    const GameFacts* game = GameFacts::find(gameId);
    return game && game->title ? QString::fromUtf16(game->title) : QStringLiteral("");
}

namespace {

//! The rows of a catalogue, each as often as `timesWanted` says; null when what was given to look for is
//! null.
template <class Row, class Count>
List<Row> pick(bool isNull, const List<Row>& catalogue, Count timesWanted) {
    if (isNull) return {};
    QList<Row> result;
    // timesWanted may give a bool, which counts as 0 or 1 copies.
    for (const Row& row : catalogue)
        result.insert(result.size(), timesWanted(row), row);
    // Becomes a List that is not null, even when nothing matched.
    return result;
}

} // namespace

List<ChestGame> Helper::GetChestGameListFromGame(const Game* game, const List<ChestGame>& catalogue) {
    // pick() returns before calling the lambda when game is null, so the dereference is not
    // reached then.
    return pick(!game, catalogue,
                [&](const ChestGame& row) { return row.GameId == game->Id && row.ChestId; });
}

List<Chest> Helper::GetChestListFromChestGameList(const List<ChestGame>& rows, const List<Chest>& catalogue) {
    return pick(rows.isNull(), catalogue, [&](const Chest& chest) {
        return std::count_if(rows.begin(), rows.end(),
                             [&](const ChestGame& row) { return row.ChestId == chest.Id; });
    });
}

List<ChestDetail> Helper::GetChestDetailListFromChestList(const List<Chest>& chests,
                                                          const List<ChestDetail>& catalogue) {
    return pick(chests.isNull(), catalogue, [&](const ChestDetail& detail) {
        return std::count_if(chests.begin(), chests.end(),
                             [&](const Chest& chest) { return detail.IdChest == chest.Id; });
    });
}

/*
 * Checks number formatting, the Farsi game names, and the lookup that leads from a game through
 * its rows to chests and then to their prize details.
 */
#include "Core/Records/Helper.h"

#include <gtest/gtest.h>

TEST(Helper, FormatsPlainNumbers) {
    EXPECT_EQ(Helper::FormatNumber(1234567), "1234567");
    EXPECT_EQ(Helper::FormatNumber(-5), "-5");
    // A missing number is shown as 0.
    EXPECT_EQ(Helper::FormatNumber(std::optional<int>()), "0");
    EXPECT_EQ(Helper::FormatNumber(*Decimal::fromText("1.2500")), "1.25");
}

TEST(Helper, NamesBothEntriesOfAGame) {
    EXPECT_EQ(Helper::GetFarsiGameName(7), "تخته نرد");
    EXPECT_EQ(Helper::GetFarsiGameName(8), "تخته نرد");
    EXPECT_EQ(Helper::GetFarsiGameName(34), "مافیا");
    // Unknown IDs give an empty text, including 35, just past a known one.
    for (const int id : {0, -1, 30, 35})
        EXPECT_EQ(Helper::GetFarsiGameName(id), "");
}

TEST(Helper, FollowsAGameToItsChestsAndPrizes) {
    // Row 3 has no chest, row 4 belongs to another game, and rows 2 and 5 name the same chest.
    const List<ChestGame> rows{{.Id = 1, .GameId = 7, .ChestId = 4},
                               {.Id = 2, .GameId = 7, .ChestId = 3},
                               {.Id = 3, .GameId = 7},
                               {.Id = 4, .GameId = 9, .ChestId = 5},
                               {.Id = 5, .GameId = 7, .ChestId = 3}};
    const List<Chest> chests{{.Id = 3}, {.Id = 4}, {.Id = 5}};
    const List<ChestDetail> details{{.Id = 1, .IdChest = 4}, {.Id = 2}, {.Id = 3, .IdChest = 3}};
    Game game;
    game.Id = 7;

    const auto ids = [](const auto& list) {
        QList<int> result;
        for (const auto& row : list)
            result.append(row.Id);
        return result;
    };
    const auto gameRows = Helper::GetChestGameListFromGame(&game, rows);
    const auto gameChests = Helper::GetChestListFromChestGameList(gameRows, chests);
    EXPECT_EQ(ids(gameRows), (QList{1, 2, 5}));
    // The result follows the order of the chest list and repeats a chest for each row that names
    // it, so chest 3 comes twice before 4.
    EXPECT_EQ(ids(gameChests), (QList{3, 3, 4}));
    // The repetition carries on: detail 3 belongs to chest 3 and appears twice, while detail 2
    // names no chest and drops out.
    EXPECT_EQ(ids(Helper::GetChestDetailListFromChestList(gameChests, details)), (QList{1, 3, 3}));
    // No game gives a null list, and the next step passes it on as null instead of making it
    // empty.
    EXPECT_TRUE(Helper::GetChestListFromChestGameList(Helper::GetChestGameListFromGame(nullptr, rows), chests)
                    .isNull());
}

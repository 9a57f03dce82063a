#include "Core/Records/GameFacts.h"
#include "Core/Records/Helper.h"
#include "platform/Pictures/Drawing.h"

#include <gtest/gtest.h>

#include <QHash>

TEST(GameFacts, EachGameHasATitleItsPicturesAndCodesOfItsOwn) {
    EXPECT_GE(GameFacts::all().size(), 10);
    QHash<int, QString> owners;
    for (const GameFacts& game : GameFacts::all()) {
        SCOPED_TRACE(game.name);
        EXPECT_EQ(GameFacts::find(game.onlineId), &game);
        EXPECT_EQ(GameFacts::find(game.onlineId + 1), &game);
        EXPECT_NE(Helper::GetFarsiGameName(game.onlineId), "");
        EXPECT_FALSE(platform::drawArt("games", game.art).isNull());
        EXPECT_FALSE(platform::drawBanner(game.art).isNull());
        for (const char* piece : game.banner.pieces)
            EXPECT_FALSE(platform::drawArt(game.banner.folder, piece).isNull()) << piece;
        for (int code = game.firstCode; code > 0 && code <= game.lastCode; ++code) {
            EXPECT_FALSE(owners.contains(code)) << code << " is also of " << owners[code].toStdString();
            owners[code] = game.name;
        }
    }
}

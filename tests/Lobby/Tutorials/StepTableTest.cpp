#include "Lobby/Tutorials/TutorialData.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

#include <QFile>

namespace {

TEST(StepTable, ReadsWhatAuthorsWrite) {
    const struct {
        const char* table;
        QList<TutorialStep> steps;
    } cases[] = {
        {"", {}},
        {"DialogText", {}},
        {"ShowDialogBox,DialogText\n0,\"one, two\"", {{.dialogText = "one, two", .showDialogBox = false}}},
        {"\uFEFFdialogtext , Other\r\nhello,x\r\n   \r\n", {{.dialogText = "hello"}}},
        {"CharacterName,DialogText,HighlightObjectName,ClickObjectName,ExpressionID,DialogBoxPositionID,"
         "CharacterImagePositionID,ShowDialogBox\n,,,,\nsage,a \"\"b\"\",lit,tap, 2 ,-1,1.5,FALSE",
         {{},
          {.characterName = "sage",
           .dialogText = "a b",
           .highlightObjectName = "lit",
           .clickObjectName = "tap",
           .expressionID = 2,
           .dialogBoxPositionID = -1,
           .showDialogBox = false}}},
        {"ShowDialogBox\nno\nfalse\n1", {{}, {.showDialogBox = false}, {}}},
    };
    TutorialData data;
    for (const auto& [table, steps] : cases) {
        data.ParseCSV(table);
        EXPECT_TRUE(data.steps == steps) << table;
    }
}

TEST(StepTable, ShippedTutorialsAreWhole) {
    const TutorialConfig config = TutorialConfig::shipped();
    QStringList ids;
    for (const auto& [id, path] : config.tutorialFiles) {
        ids.append(id);
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        TutorialData data;
        data.ParseCSV(QString::fromUtf8(file.readAll()));
        EXPECT_FALSE(data.steps.isEmpty()) << id.toStdString();
        for (const TutorialStep& step : std::as_const(data.steps)) {
            EXPECT_FALSE(step.dialogText.isEmpty()) << id.toStdString();
            EXPECT_TRUE(step.characterName.isEmpty() ||
                        step.characterName == config.characters.first().characterID)
                << id.toStdString();
            // What is not lit lies under the dark
            EXPECT_TRUE(step.clickObjectName.isEmpty() || !step.highlightObjectName.isEmpty())
                << id.toStdString();
        }
    }
    ids.sort();
    EXPECT_EQ(ids, QStringList({"DailyPrize", "LotteryBanner", "LotteryPanel", "chest", "dailyReward",
                                "gameResult", "roomConfig", "shop", "videoAds", "welcome"}));
    const CharacterData& narrator = config.characters.first();
    EXPECT_EQ(narrator.GetExpression(2), "narrator/wow");
    EXPECT_EQ(narrator.GetExpression(99), "narrator/happy");
    EXPECT_EQ(CharacterData().GetExpression(0), "");
}

} // namespace

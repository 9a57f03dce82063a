#include "Core/App/VelkManager.h"
#include "Host/HostFixture.h"
#include "Lobby/Rooms/Chests/ChestPanels.h"
#include "Lobby/Shared/LobbyFixture.h"

#include <QQmlComponent>
#include <QQmlEngine>

namespace {

using State = ChestDetail::State;

class ChestTest : public HostTest {
protected:
    ChestTest() {
        auto* app = make(root, "App");
        app->setActive(false);
        data = app->add<VelkManager>()->userData.get();
        data->chest = {{.Id = 1, .Name = "A", .Price = 1000, .RewardPercent = 50},
                       {.Id = 2, .Name = "B", .Price = 1001, .RewardPercent = 50},
                       {.Id = 3, .Name = "C"}};
        data->chestGame = {
            {.GameId = 7, .ChestId = 1}, {.GameId = 7, .ChestId = 2}, {.GameId = 9, .ChestId = 3}};
        const auto row = [](int unit, State state, double percent) {
            return ChestDetail{
                .IdChest = 1, .IdMainUnit = unit, .MainUnitRewardPercent = percent, .state = state};
        };
        data->chestDetail = {row(1, State::Win, 40), row(2, State::Win, 40),   row(3, State::Win, 40),
                             row(4, State::Win, 25), row(4, State::Lose, 8.5), row(1, State::Draw, 9)};
        data->chestDetailsWeight = {{.RewardTier = 0}, {.RewardTier = 10}, {.RewardTier = 20}, {}};
        data->userMainUnit = {{.IdMainUnit = 2, .Amount = 5000}, {.IdMainUnit = 1, .Amount = 1000}};
    }

    UserData* data;
};

TEST_F(ChestTest, PrizesOfACard) {
    const Game backgammon{.Id = 7};
    ChestChoicePanel choice;
    choice.InitializePanel(&backgammon);
    ASSERT_EQ(choice.cards().size(), 2);
    const QVariantMap card = choice.cards().first().toMap();
    EXPECT_EQ(card["winCoin"], "280 - 200");
    EXPECT_EQ(card["winGem"], "28 - 20");
    EXPECT_EQ(card["winTicket"], "20");
    EXPECT_EQ(card["winRank"], "25");
    EXPECT_EQ(card["loseRank"], "8.5");
    EXPECT_FALSE(choice.cards().last().toMap().contains("winCoin")) << "no rows in the catalogue";

    ChestShowPanel show;
    show.InitializePanel(1);
    ASSERT_EQ(show.cards().size(), 1);
    EXPECT_EQ(show.cards().first().toMap()["winGem"], "28 - 20") << "it is the same chest";

    data->chestDetailsWeight = {{.RewardTier = -6}};
    show.InitializePanel(1);
    EXPECT_EQ(show.cards().first().toMap()["winCoin"], "200 - 176");
    EXPECT_EQ(show.cards().first().toMap()["winGem"], "20 - 18") << "17.6 is rounded";
    show.InitializePanel(99);
    EXPECT_TRUE(show.isOpen());
    EXPECT_TRUE(show.cards().isEmpty());
}

TEST_F(ChestTest, OnlyWhatTheUserCanPayIsChosen) {
    const Game backgammon{.Id = 7};
    ChestChoicePanel choice;
    int chosen = 0;
    choice.SetCallback([&](int id) { chosen = id; });
    choice.InitializePanel(&backgammon);
    for (const int refused : {2, 3, 99}) {
        choice.ChestItemButtonClick(refused);
        EXPECT_EQ(chosen, 0) << refused;
        EXPECT_TRUE(choice.isOpen());
    }
    choice.ChestItemButtonClick(1);
    EXPECT_EQ(chosen, 1) << "it costs all that the user has";
    EXPECT_FALSE(choice.isOpen());
}

class ChestSheetTest : public LobbyTest {};

TEST_F(ChestSheetTest, AChestIsTapped) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    const Game backgammon{.Id = 7};
    ChestChoicePanel choice;
    int chosen = 0;
    choice.SetCallback([&](int id) { chosen = id; });
    auto* page = UiManager::Instance()->PanelDictionary.value(PanelType::PanelMainMenu20)->object();
    QQmlComponent sheet(qmlEngine(page), QUrl("qrc:/qt/qml/Velk/Rooms/Chests/ChestSheet.qml"));
    const std::unique_ptr<QObject> view(
        sheet.createWithInitialProperties({{"panel", QVariant::fromValue<ChestPanel*>(&choice)}}));
    ASSERT_TRUE(view) << qPrintable(sheet.errorString());
    qobject_cast<QQuickItem*>(view.get())->setParentItem(page);
    choice.InitializePanel(&backgammon);
    user().wait(0.6);
    expectFits("chest-choice", {{412, 915}, {540, 960}});
    ASSERT_TRUE(user().click("chest2"));
    user().wait(0.1);
    EXPECT_EQ(chosen, 2);
    EXPECT_FALSE(choice.isOpen());
}

} // namespace

#include "DevTools/Tables/PracticeTable.h"
#include "Games/BoardGames/Taps.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Lobby/Shared/LobbyFixture.h"

#include <QQuickItem>

static const QString LongName = "پروانه‌ی خوش‌شانس"; // no newcomer gets a longer one

//! The pages everybody sees, each on a small phone, a tall one and a tablet.
class PhoneShapesTest : public LobbyTest {
protected:
    void expectFits(const char* page) { LobbyTest::expectFits(page, {{360, 640}, {430, 932}, {800, 1280}}); }

    //! At a table every name stands in one line, and nobody's name, face, cards or bid lies over another's.
    void expectApart(const QString& table) {
        using Mark = std::pair<const void*, QRectF>; // with its owner
        std::vector<Mark> names, others;
        const QRectF window({}, QSizeF(this->window().size()));
        const std::function<void(const QQuickItem*)> collect = [&](const QQuickItem* item) {
            if (!item->isVisible() || item->opacity() == 0) return;
            const QRectF place = item->mapRectToScene(item->boundingRect());
            // Mafia's seats have faces and numbers for names; its board and buttons leave them free
            for (const char* mark : {"bid", "face", "now", "challenge", "skip"})
                if (item->objectName() == QLatin1String(mark)) {
                    others.emplace_back(item, place);
                    EXPECT_TRUE(window.contains(place)) << mark << ' ' << qPrintable(table);
                }
            if (item->inherits("QQuickText") && item->property("text") == LongName) {
                names.emplace_back(item, place);
                EXPECT_FALSE(item->property("truncated").toBool()) << qPrintable(table);
                EXPECT_EQ(item->property("lineCount"), 1) << qPrintable(table);
                EXPECT_TRUE(window.contains(place)) << qPrintable(table);
            }
            for (const QQuickItem* child : item->childItems())
                collect(child);
        };
        collect(this->window().contentItem());
        for (const CardHand* hand : host::Scenes::instance()->findAll<CardHand>()) {
            if (hand->own) continue;
            QRectF fan;
            for (const GameCard* card : hand->cards())
                if (card->object()->isActive())
                    fan |= card->object()->mapRectToScene(card->object()->boundingRect());
            if (!fan.isEmpty()) others.emplace_back(hand, fan);
        }
        EXPECT_GT((table.contains("Mafia") ? others : names).size(), 1u) << qPrintable(table);
        const auto overlap = [](const QRectF& a, const QRectF& b) {
            const QRectF both = a & b;
            return both.width() > 1 && both.height() > 1;
        };
        for (size_t i = 0; i < names.size(); ++i) {
            for (size_t j = i + 1; j < names.size(); ++j)
                EXPECT_FALSE(overlap(names[i].second, names[j].second)) << qPrintable(table);
            for (const Mark& other : others)
                EXPECT_FALSE(overlap(names[i].second, other.second)) << qPrintable(table);
        }
        for (size_t i = 0; i < others.size(); ++i)
            for (size_t j = i + 1; j < others.size(); ++j)
                EXPECT_FALSE(overlap(others[i].second, others[j].second)) << qPrintable(table);
    }
};

TEST_F(PhoneShapesTest, PagesFit) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    root().userData->user->Name = LongName;
    user().wait(1.8);
    expectFits("menu");
    ASSERT_TRUE(user().click("menuButton"));
    user().wait(0.6);
    expectFits("side-menu");
    ASSERT_TRUE(user().click("signIn"));
    ASSERT_TRUE(waitFor(PanelType::PanelLogin11));
    expectFits("sign-in");
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);

    user().wait(0.5);
    ASSERT_TRUE(user().click("rooms"));
    ASSERT_TRUE(user().waitFor("BtnOffline"));
    ASSERT_TRUE(user().click("BtnOffline")); // the other backgammon
    ASSERT_TRUE(tap("تخته نرد"));
    ASSERT_TRUE(waitFor(PanelType::PanelRoom100));
    expectFits("rooms");
    ASSERT_TRUE(user().click("createRoom"));
    expectFits("room-settings");
    UiManager::Instance()->ShowPanel(PanelType::PanelMainMenu20);
    user().wait(1.8);

    ASSERT_TRUE(user().click("game7"));
    ASSERT_TRUE(user().waitFor("showStats"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("showStats"));
    expectFits("sheet");
    ASSERT_TRUE(user().click("offline"));
    ASSERT_TRUE(user().waitFor("confirm"));
    user().wait(0.5);
    ASSERT_TRUE(user().click("confirm"));
    ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }));
    const auto& table = TikTokToeManager::head;
    ASSERT_TRUE(user().waitFor([&] { return table.get() && table.get()->IsOwnTurn(); }, 30));
    expectFits("table");
    host::FrameLoop::instance()->clock().setTimeScale(30);
    ASSERT_TRUE(user().waitFor(
        [this] {
            tapOnBoard(user());
            return user().find("leaveButton") != nullptr;
        },
        60));
    host::FrameLoop::instance()->clock().setTimeScale(1);
    user().wait(1);
    expectFits("result");
    ASSERT_TRUE(user().click("leaveButton"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));

    root().userData->SetGameResult(
        {{.UserId = root().userData->user->Id,
          .GameState = GameResult::State::Win,
          .prizeGameResults = {{.MainUnitId = 1, .Amount = 12500}, {.MainUnitId = 4, .Amount = 38}}}});
    user().wait(2);
    expectFits("prizes");
}

TEST_F(PhoneShapesTest, AtTheTablesEverybodyHasTheirPlace) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(1);
    const struct {
        const char* game;
        int seats;
    } tables[] = {{"Hokm", 4},
                  {"Shelem", 4},
                  {"Spades", 4},
                  {"BeDel", 4},
                  {"UNO", 8},
                  {"UNO", 4},
                  {"SnakesAndLadders", 6},
                  {"SnakesAndLadders", 4},
                  {"Mensch", 4},
                  {"Backgammon", 2},
                  {"Dooz", 2},
                  {"Mafia", 10}};
    for (const auto& [game, seats] : tables) {
        const auto room = PracticeTable::makeRoom(7, seats);
        for (const auto& present : room->Presents)
            present->user->Name = LongName;
        PracticeTable::enter(QLatin1String(game), room);
        ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }));
        host::FrameLoop::instance()->clock().setTimeScale(10);
        user().wait(1.6);                                          // past loading, the arrow and the deal
        const bool showsRoles = game == std::string_view("Mafia"); // before its table
        EXPECT_TRUE(!showsRoles || user().waitFor("now", 20));
        host::FrameLoop::instance()->clock().setTimeScale(1);
        for (const QSize& shape : {QSize(412, 915), QSize(540, 960), QSize(768, 1024)}) {
            window().resize(shape);
            user().wait(0.8);
            const QString name =
                QStringLiteral("table-%1-%2-%3").arg(QLatin1String(game)).arg(seats).arg(shape.width());
            shot(name);
            expectApart(name);
        }
        root().SceneManage->UnloadLastScene();
        user().wait(0.3);
    }
}

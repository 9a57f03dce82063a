/*
 * Opens the lobby's pages and the game tables in windows of several shapes and measures what is
 * really on the screen. The helpers walk through the tree of visible items, bring sizes and places
 * into the scene's coordinates, and report text that is too small, buttons that are too narrow and
 * things that overlap. Window size and clock speed are shared by all steps and stay as the last
 * one left them, so the order of the steps matters. Names are recognised by LongName, which a test
 * has to give to the players before it opens a table.
 */
#include "DevTools/Tables/PracticeTable.h"
#include "Games/BoardGames/Taps.h"
#include "Games/Kit/Cards/CardHand.h"
#include "Games/Kit/StartArrow.h"
#include "Games/Mafia/MafiaUIGameManager.h"
#include "Games/Mafia/Mafia_Network.h"
#include "Games/Mafia/Panels/MafiaUIDialogManager.h"
#include "Games/Shelem/Taps.h"
#include "Host/Layout/Pictures.h"
#include "Lobby/Lottery/LotteryListDisplay.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "Lobby/Rewards/DailyRewardPanel.h"
#include "Lobby/Shared/LobbyFixture.h"

#include <QJSValue>
#include <QLineF>
#include <QPainterPath>
#include <QQuickItem>

static const QString LongName = "پروانه‌ی خوش‌شانس"; // no newcomer gets a longer one
// From slim to broad: their widths are about 0.45, 0.56 and 0.75 of their heights.
static const QList<QSize> Shapes = {{412, 915}, {540, 960}, {768, 1024}};

// Scene coordinates include the scale and position of all parents, so items from different
// branches can be compared.
static QRectF placeOf(const QQuickItem* item) { return item->mapRectToScene(item->boundingRect()); }

//! The pages everybody sees, each on a small phone, a tall one and a tablet.
class PhoneShapesTest : public LobbyTest {
protected:
    // This name hides the base's expectFits, so calls that bring their own shapes have to name
    // LobbyTest.
    void expectFits(const char* page) {
        LobbyTest::expectFits(page, {{360, 640}, {412, 915}, {800, 1280}});
        expectLegible(page);
    }

    //! On a tall phone all words can be read, and all buttons be hit with a finger. Pieces have the size of
    //! their board.
    void expectLegible(const QString& page) {
        // Both are measured after scaling. The small allowances below are for rounding: 10.95
        // passes as text and 43.9 as a button.
        constexpr double smallestText = 11, smallestTouch = 44;
        window().resize(412, 915);
        QStringList small;
        const std::function<void(const QQuickItem*)> collect = [&](const QQuickItem* item) {
            const QByteArray kind = item->metaObject()->className();
            // Returning here leaves out the children as well, so nothing inside a hidden or fully
            // transparent item counts. QML adds a suffix to the names of its types, so only the
            // beginning is compared.
            if (!item->isVisible() || item->opacity() == 0 || kind.startsWith("Pawn_")) return;
            // The length that one unit of the item has in the scene. It holds for turned items
            // too, as the length of the mapped line is taken and not its height. With a unit of
            // 0.5, a font of 20 counts as 10 and is too small.
            const double unit = QLineF(item->mapToScene({0, 0}), item->mapToScene({0, 1})).length();
            if (unit == 0) return; // has yet to grow
            if (item->inherits("QQuickText") && !item->property("text").toString().isEmpty()) {
                // fontInfo tells the font that is really drawn, which may differ from the one
                // asked for.
                const auto font = item->property("fontInfo").value<QJSValue>();
                const double size = font.property("pixelSize").toNumber() * unit;
                if (size < smallestText - 0.1)
                    small << QStringLiteral("%1 (%2)").arg(item->property("text").toString()).arg(size);
            }
            if (item->isEnabled() && kind.startsWith("Touch_")) {
                // The shorter side decides: 100 by 40 at a unit of 1 counts as 40 and is reported.
                // A size of 0 is passed over.
                const double size = std::min(item->width(), item->height()) * unit;
                const QString parent = item->parentItem()->metaObject()->className();
                if (size > 0 && size < smallestTouch - 0.2)
                    small << QStringLiteral("%1 %2 (%3)")
                                 .arg(parent, item->parentItem()->objectName())
                                 .arg(size);
            }
            for (const QQuickItem* child : item->childItems())
                collect(child);
        };
        // What still grows may come to rest
        user().waitFor(
            [&] {
                // Each try begins with an empty list; otherwise a word that was small while it
                // grew would still be reported after it came to rest.
                small.clear();
                collect(window().contentItem());
                return small.isEmpty();
            },
            3);
        // The result of the wait isn't needed, because the list holds what the last try found.
        EXPECT_TRUE(small.isEmpty()) << qPrintable(page + ": " + small.join(", "));
    }

    //! The page fits, and neither of two things on it lies over the other.
    void expectClear(const char* page, const char* one, const char* other,
                     const QList<QSize>& shapes = Shapes) {
        expectLegible(page);
        // The shapes are handed over one by one, so that each is followed by its own look at the
        // two things.
        for (const QSize& shape : shapes) {
            LobbyTest::expectFits(page, {shape});
            const auto isClear = [&] {
                // Both are looked up anew in each try. If one is missing that is no success, so a
                // wrong name can't pass unnoticed. Rectangles that only share an edge don't
                // intersect.
                const QQuickItem *a = user().find(one), *b = user().find(other);
                return a && b && !placeOf(a).intersects(placeOf(b));
            };
            EXPECT_TRUE(user().waitFor(isClear, 3)) << one << " and " << other << " at " << shape.width();
        }
    }

    //! On the plate of whoever begins, at the right or at the left, the whole name can be read.
    void expectStartersFit() {
        host::FrameClock& clock = host::FrameLoop::instance()->clock();
        clock.setTimeScale(3);
        StartArrow* arrow = nullptr;
        // The assignment is meant: it keeps the arrow once it is found, and null means another
        // try.
        ASSERT_TRUE(user().waitFor([&] { return arrow = host::Scenes::instance()->find<StartArrow>(); }));
        // Time stands still so that the arrow stays while it is measured. Whoever calls this has
        // to set the clock going again.
        clock.setTimeScale(0);
        for (const int seat : {0, 1}) {
            // The starter is set by hand so that both sides are seen, whoever really begins.
            arrow->setProperty("starter", seat);
            user().wait(0.4);
            EXPECT_TRUE(sees("شروع با " + LongName));
            LobbyTest::expectFits(QStringLiteral("start-%1").arg(seat), Shapes);
        }
    }

    void expectOnTheFelt(const QStringList& keys, const QString& table) {
        const QQuickItem* felt = user().find("felt");
        ASSERT_TRUE(felt);
        const double radius = felt->property("radius").toDouble();
        // The cloth is a path with round corners, since a plain rectangle would accept too much.
        // With a radius of 40, a point 5 from both edges lies in the rectangle but off the cloth.
        QPainterPath cloth;
        cloth.addRoundedRect(felt->boundingRect(), radius, radius);
        for (const QString& name : keys) {
            const QQuickItem* key = user().find(name);
            ASSERT_TRUE(key) << qPrintable(name);
            // The key is brought into the felt's own coordinates, so the scale of the table makes
            // no difference.
            EXPECT_TRUE(cloth.contains(key->mapRectToItem(felt, key->boundingRect())))
                << qPrintable(name + ' ' + table);
        }
    }

    //! Each head looks as it does without the other snakes.
    void expectSnakesShowTheirHeads() {
        QList<QQuickItem*> snakes;
        // Hiding each snake that was found makes the next search find another. The loop ends when
        // none is visible.
        while (QQuickItem* snake = user().find("snake")) {
            snakes << snake;
            snake->setVisible(false);
        }
        ASSERT_FALSE(snakes.isEmpty());
        QList<std::pair<QPoint, QRgb>> heads;
        // Each snake is shown alone for a moment, and the colour at its origin is noted as that of
        // its head.
        for (QQuickItem* snake : std::as_const(snakes)) {
            snake->setVisible(true);
            const QPoint head = snake->mapToScene({}).toPoint();
            heads.append({head, host::captureScreen(window()).pixel(head)});
            snake->setVisible(false);
        }
        for (QQuickItem* snake : std::as_const(snakes))
            snake->setVisible(true);
        // Now all snakes are visible again. Where another one lies over a head, the pixel has a
        // different colour.
        const QImage board = host::captureScreen(window());
        for (const auto& [head, colour] : std::as_const(heads))
            EXPECT_EQ(board.pixel(head), colour) << head.x() << ", " << head.y();
    }

    //! At a table every name stands in one line, and nobody's name, face, cards or bid lies over another's.
    void expectApart(const QString& table) {
        using Mark = std::pair<const void*, QRectF>; // with its owner
        // Names are compared with each other and with the others, and the others among themselves.
        std::vector<Mark> names, others;
        // This local hides the method of the same name, hence this->window() here and below.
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
            // Only texts that are exactly LongName count, so every player must have got that name
            // before.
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
            // The fan of the own hand isn't measured.
            if (hand->own) continue;
            QRectF fan;
            // The fan is the rectangle around all active cards. Uniting with a null rectangle
            // gives the other one, so the first card needs no special case. A hand without active
            // cards stays empty and is left out.
            for (const GameCard* card : hand->cards())
                if (card->object()->isActive())
                    fan |= card->object()->mapRectToScene(card->object()->boundingRect());
            if (!fan.isEmpty()) others.emplace_back(hand, fan);
        }
        // With fewer than two marks the loops below would compare nothing and pass. Mafia's table
        // is counted by its faces and numbers instead of names.
        EXPECT_GT((table.contains("Mafia") ? others : names).size(), 1u) << qPrintable(table);
        const auto overlap = [](const QRectF& a, const QRectF& b) {
            // A shared strip of up to one pixel is allowed: 1 by 50 passes, 2 by 2 doesn't.
            const QRectF both = a & b;
            return both.width() > 1 && both.height() > 1;
        };
        // The inner loops start behind i, so each pair is compared once and nothing with itself.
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
    // The long name is set before the first page is measured, so the pages have to find room for
    // it.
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
    // The table's scene lies above the lobby's, which makes two.
    ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }));
    const auto& table = TikTokToeManager::head;
    ASSERT_TRUE(user().waitFor([&] { return table.get() && table.get()->IsOwnTurn(); }, 30));
    // The table is measured at normal speed during the user's own turn; only afterwards is the
    // game hurried on.
    expectFits("table");
    host::FrameLoop::instance()->clock().setTimeScale(30);
    // This wait also plays the game: each try taps on the board, then looks whether the result has
    // come.
    ASSERT_TRUE(user().waitFor(
        [this] {
            tapOnBoard(user());
            return user().find("leaveButton") != nullptr;
        },
        60));
    // The result is looked at with the clock at its usual speed.
    host::FrameLoop::instance()->clock().setTimeScale(1);
    user().wait(1);
    expectFits("result");
    ASSERT_TRUE(user().click("leaveButton"));
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));

    // A made-up win with a long amount and a short one, so that the prizes can be measured without
    // playing for them.
    root().userData->SetGameResult(
        {{.UserId = root().userData->user->Id,
          .GameState = GameResult::State::Win,
          .prizeGameResults = {{.MainUnitId = 1, .Amount = 12500}, {.MainUnitId = 4, .Amount = 38}}}});
    user().wait(2);
    expectFits("prizes");
}

TEST_F(PhoneShapesTest, InTheMenuNothingLiesOverAnythingElse) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    auto* menu = panel<MainMenuPanel>(PanelType::PanelMainMenu20);
    // Places are compared only after the last game says that it is there.
    ASSERT_TRUE(user().waitFor([this] {
        const QQuickItem* last = user().find("game9");
        return last && last->property("isThere").toBool();
    }));

    // All games are above the bar, whatever the window's shape
    expectClear("games", "game7", "tabs/raisedTab",
                {{412, 915}, {405, 720}, {540, 960}, {768, 1024}, {1920, 1080}});
    // The longest time that a banner can tell
    auto& lotteries = root().userData->lotteryModel;
    lotteries.resize(1);
    // Thirty seconds less than a day leaves 23:59:30 on the clock.
    lotteries[0].startDateTime = DateTime::utcNow().addSeconds(24 * 3600 - 30);
    host::SceneObject* banners = host::Scenes::instance()->find<LotteryListDisplay>()->object();
    // The banners are switched off and on after the lottery was changed, so that they start again
    // with the new time.
    banners->setActive(false);
    banners->setActive(true);
    expectClear("lottery-banner", "bannerTime", "bannerPrize");

    ASSERT_TRUE(user().click("menuButton"));
    user().wait(0.8);
    expectClear("drawer", "sideMenu/version", "sideMenu/exit");
    // The drawer is closed first, so that it doesn't lie over the next page.
    menu->menuBackgroundCloseButtonClick();

    menu->DailyRewardButtonClick();
    ASSERT_TRUE(user().waitFor("rewardSections"));
    host::Scenes::instance()->find<DailyRewardPanel>()->select(DailyRewardPanel::MiningCoin);
    // Until the status has a width it would intersect nothing, and the check below would pass too
    // early.
    ASSERT_TRUE(user().waitFor([this] {
        const QQuickItem* status = user().find("mineStatus");
        return status && status->width() > 0;
    }));
    expectClear("mine", "mineStatus", "emptyMine");

    UiManager::Instance()->ShowPanel(PanelType::PanelProfileUpdatePhoneNumber205);
    ASSERT_TRUE(user().waitFor("sendCode"));
    LobbyTest::expectFits("bind-phone", Shapes);
    expectLegible("bind-phone");
}

TEST_F(PhoneShapesTest, MafiasLongestLinesKeepThePlayersNumber) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    PracticeTable::enter("Mafia", PracticeTable::makeRoom(7, 10));
    host::FrameClock& clock = host::FrameLoop::instance()->clock();
    clock.setTimeScale(10);
    // Either the role is still shown or the table has already come; both will do for going on.
    ASSERT_TRUE(user().waitFor([&] { return user().find("RolePanel") || user().find("now"); }, 60));
    MafiaUIGameManager::head->network->PostToServer_GetPlayersReadyForStartGame();
    ASSERT_TRUE(user().waitFor("now", 60));
    // Waiting for the user goes on in real time, so the pauses below still work with the clock
    // stopped.
    clock.setTimeScale(0); // no later turn writes on the board
    using GameState = MafiaUIDialogManager::GameState;
    auto* board = host::Scenes::instance()->find<MafiaUIDialogManager>(true);
    for (const QSize& shape : {QSize(412, 915), QSize(540, 960), QSize(768, 1024)}) {
        window().resize(shape);
        for (const GameState phase : {GameState::Vote, GameState::FinalVote}) {
            board->Fillboardlogs(9, 9, phase);
            user().wait(0.3);
            shot(QStringLiteral("mafia-board-%1-%2").arg(int(phase)).arg(shape.width()));
            int lines = 0;
            for (const QQuickItem* line : board->object()->findChildren<QQuickItem*>()) {
                if (!line->inherits("QQuickText")) continue;
                ++lines;
                EXPECT_FALSE(line->property("truncated").toBool()) << int(phase) << " at " << shape.width();
            }
            // The count makes sure that both lines were really there; on an empty board the loop
            // would have checked nothing.
            EXPECT_EQ(lines, 2);
        }
    }
    clock.setTimeScale(1);
}

TEST_F(PhoneShapesTest, AtTheTablesEverybodyHasTheirPlace) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    user().wait(1);
    // Who is left after three passes has nothing to bid
    gamelogic::SeededRandom shelemLuck = luckFor(userBegins);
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
        // Before the table opens, everybody in the room gets the long name; expectApart finds the
        // players by it.
        for (const auto& present : room->Presents)
            present->user->Name = LongName;
        PracticeTable::enter(QLatin1String(game), room);
        ASSERT_TRUE(user().waitFor([] { return host::Scenes::instance()->count() == 2; }));
        // As a string_view the name is compared by its letters; two plain char pointers would be
        // compared by address.
        const auto is = [name = std::string_view(game)](const char* other) { return name == other; };
        // The starter's arrow has to be looked at before the wait below runs past it. This leaves
        // the clock stopped, and the lines after it set it going again.
        if (is("Dooz")) expectStartersFit();
        if (is("Shelem")) ShelemUIManager::Instance->network->random.source = &shelemLuck;
        host::FrameLoop::instance()->clock().setTimeScale(10);
        // At ten times the speed this is 16 seconds for the game.
        user().wait(1.6);                                       // past loading, the arrow and the deal
        EXPECT_TRUE(!is("Mafia") || user().waitFor("now", 20)); // the roles come before its table
        // The keys that must lie on the cloth. For the other games the list is empty, and both the
        // wait and the check are left out.
        const QStringList bids = is("Spades") ? QStringList{"bid0", "bid4", "bid5", "bid9", "bid10", "bid13"}
                                 : is("Shelem") ? QStringList{"raiseButton", "raiseByFive", "passButton"}
                                                : QStringList();
        EXPECT_TRUE(bids.isEmpty() || user().waitFor(bids[0], 20));
        host::FrameLoop::instance()->clock().setTimeScale(1);
        for (const QSize& shape : Shapes) {
            window().resize(shape);
            user().wait(0.8);
            const QString name =
                QStringLiteral("table-%1-%2-%3").arg(QLatin1String(game)).arg(seats).arg(shape.width());
            shot(name);
            expectApart(name);
            if (!bids.isEmpty()) expectOnTheFelt(bids, name);
        }
        expectLegible(QLatin1String(game));
        // expectLegible came last, so the snakes are looked at in a window of 412 by 915.
        if (is("SnakesAndLadders") && seats == 4) expectSnakesShowTheirHeads();
        // The next round waits for exactly two scenes, so this one has to go first.
        root().SceneManage->UnloadLastScene();
        user().wait(0.3);
    }
}

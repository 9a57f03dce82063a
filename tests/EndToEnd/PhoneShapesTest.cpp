#include "Games/BoardGames/Taps.h"
#include "Lobby/Shared/LobbyFixture.h"

#include <QQuickItem>

//! The pages everybody sees, each on a small phone, a tall one and a tablet.
class PhoneShapesTest : public LobbyTest {
protected:
    //! What can be read on the page is whole and inside the window.
    void expectFits(const char* page) {
        for (const QSize& shape : {QSize(360, 640), QSize(430, 932), QSize(800, 1280)}) {
            window().resize(shape);
            user().wait(0.5);
            const QString name = QStringLiteral("%1-%2").arg(QLatin1String(page)).arg(shape.width());
            shot(name);
            expectWhole(window().contentItem(), QRectF({}, shape), name);
        }
    }

private:
    void expectWhole(const QQuickItem* item, const QRectF& room, const QString& page) {
        // What scrolls may lie outside
        if (!item->isVisible() || item->opacity() == 0 || item->inherits("QQuickFlickable")) return;
        for (const QQuickItem* child : item->childItems())
            expectWhole(child, room, page);
        if (!item->inherits("QQuickText")) return;
        const QString text = item->property("text").toString();
        if (text.isEmpty()) return;
        EXPECT_FALSE(item->property("truncated").toBool()) << qPrintable(page + ": " + text);
        const QRectF place = item->mapRectToScene(item->boundingRect());
        EXPECT_TRUE(room.adjusted(-1, -1, 1, 1).contains(place)) << qPrintable(page + ": " + text);
    }
};

TEST_F(PhoneShapesTest, PagesFit) {
    start();
    ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
    root().userData->user->Name = "پروانه‌ی خوش‌شانس"; // no newcomer gets a longer one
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

#include "Lobby/Rooms/Tutorial/TutorialPanel.h"
#include "Lobby/Shared/LobbyFixture.h"
#include "Storage/GamesManager.h"

#include <QFile>
#include <QQuickItem>

namespace {

class TutorialTest : public LobbyTest {
protected:
    void SetUp() override {
        start();
        ASSERT_TRUE(waitFor(PanelType::PanelMainMenu20));
        book = panel<TutorialPanel>(PanelType::PanelTutorial80);
    }
    void open(int gameId) {
        auto game = std::make_shared<Game>();
        game->Id = gameId;
        root().gamesManager->ActiveGame = game;
        UiManager::Instance()->ShowPanelOnThisPanel(PanelType::PanelTutorial80);
    }
    TutorialPanel* book = nullptr;
};

TEST_F(TutorialTest, EveryGameHasPagesWithDrawings) {
    for (const int gameId : {1, 3, 5, 7, 9, 12, 14, 16, 25, 33}) {
        open(gameId);
        EXPECT_GE(book->pageCount(), 3) << gameId;
        user().wait(0.4);
        for (int number = 1; number <= book->pageCount(); ++number) {
            EXPECT_EQ(book->tutorialPageCounter(), QString("%1/%2").arg(number).arg(book->pageCount()));
            const QString text = book->page()["text"].toString();
            EXPECT_FALSE(text.isEmpty());
            const QQuickItem* words = user().find("words");
            ASSERT_TRUE(words);
            for (const QSize shape : {QSize(412, 915), QSize(540, 960)}) {
                window().resize(shape);
                user().wait(0.05);
                EXPECT_FALSE(words->property("truncated").toBool()) << shape.width() << text.toStdString();
            }
            for (const QVariant& item : book->page()["items"].toList()) {
                const QString picture = item.toMap()["picture"].toString();
                EXPECT_TRUE(picture.isEmpty() || QFile::exists(":/assets/" + picture + ".svg"))
                    << picture.toStdString();
            }
            if (qEnvironmentVariableIsSet("VELK_SCREENSHOTS")) user().wait(0.4);
            shot(QString("tutorial-%1-%2").arg(gameId, 2, 10, QChar('0')).arg(number));
            user().click("next");
        }
        book->BackButtonClick();
        EXPECT_FALSE(isShown(PanelType::PanelTutorial80));
    }
}

TEST_F(TutorialTest, TurnsOnlyToPagesThatExist) {
    const QVariantList pages = {QVariantMap{{"title", "a"}}, QVariantMap{{"title", "b"}},
                                QVariantMap{{"title", "c"}}};
    book->tutorialData = {{1, pages}, {3, pages.mid(0, 1)}, {5, {}}};
    open(1);
    EXPECT_EQ(book->tutorialPageCounter(), "1/3");
    book->PrevButtonClick();
    EXPECT_EQ(book->currentPage(), 0);
    book->LastButtonClick();
    book->NextButtonClick();
    EXPECT_EQ(book->tutorialPageCounter(), "3/3");
    book->FirstButtonClick();
    EXPECT_EQ(book->currentPage(), 0);
    book->BackButtonClick();

    open(3);
    book->NextButtonClick();
    book->LastButtonClick();
    EXPECT_EQ(book->tutorialPageCounter(), "1/1");
    book->BackButtonClick();
    // A game without an entry shows the tutorial that was open before
    open(99);
    EXPECT_EQ(book->pageCount(), 1);
    book->BackButtonClick();
    open(5);
    book->LastButtonClick();
    book->FirstButtonClick();
    EXPECT_EQ(book->currentPage(), 0);
    book->BackButtonClick();

    root().gamesManager->ActiveGame.reset();
    UiManager::Instance()->ShowPanelOnThisPanel(PanelType::PanelTutorial80);
    EXPECT_FALSE(isShown(PanelType::PanelTutorial80));
}

TEST_F(TutorialTest, KeepsItsTitleWhileTheTableOfAnotherGameLoads) {
    open(33);
    EXPECT_TRUE(sees("آموزش مافیا"));
    root().gamesManager->ActiveGame = std::make_shared<Game>();
    user().wait(2); // who looks at the window finds any property that has changed in silence
    EXPECT_TRUE(sees("آموزش مافیا"));
}

} // namespace

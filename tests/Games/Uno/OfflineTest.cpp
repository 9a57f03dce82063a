#include "UnoFixture.h"

#include "GameLogic/Uno/UnoLogic.h"

TEST_F(UnoTest, AGameForFourIsPlayedByDragsAndTaps) {
    open(4);
    wait(0.5);
    shoot("uno-loading");
    ASSERT_TRUE(stepUntil([] { return manager().startturn->object()->isActive(); }));
    wait(2.5);
    shoot("uno-starter");
    ASSERT_TRUE(stepUntil([] { return manager().gamePanel; }));
    wait(0.3);
    shoot("uno-deal");
    std::set<QString> shown;
    ASSERT_TRUE(stepUntil(
        [&] {
            if (user.find("leaveButton")) return true;
            const char* now = user.find("colourR")           ? "uno-colour"
                              : own().accessCards.size() > 1 ? "uno-turn"
                              : manager().isYourTurn() && manager().table->property("mustDraw").toBool()
                                  ? "uno-must-draw"
                                  : nullptr;
            if (now && shown.insert(now).second) {
                wait(0.6);
                shoot(now);
            }
            playUnoTurn(user);
            EXPECT_TRUE(isDeckWhole());
            return false;
        },
        1500));
    wait(0.6);
    shootOnPhones("uno-ranking");
    user.click("leaveButton");
    step(0.1);
    EXPECT_EQ(app.scenes().count(), 1);
}

//! Whoever can play wins sooner or later: so the user only draws, until the draw pile was used up twice.
TEST_F(UnoTest, TheUsedUpPileComesBackFromTheTable) {
    open(8);
    int refills = 0;
    size_t before = 0;
    for (int games = 0; refills < 2; ++games) {
        ASSERT_LT(games, 30);
        ASSERT_TRUE(stepUntil(
            [&] {
                if (!manager().gamePanel) return false;
                if (refills > 1 || user.find("leaveButton")) return true;
                const size_t played = manager().table->tableCards.size();
                refills += played < before && before > 2;
                before = played;
                if (manager().isYourTurn() && !manager().isBusy()) user.click("drawPile");
                EXPECT_TRUE(isDeckWhole());
                if (manager().isBusy() || !manager().table->Top()) return false;
                const uno_card& top = *manager().table->Top();
                const bool isCrossed = std::ranges::any_of(manager().cards, &uno_card::IsFlying);
                EXPECT_TRUE(isCrossed || top.object()->isAncestorOf(seenAt(middleOf(top))));
                for (const uno_player* player : manager().players)
                    EXPECT_EQ(player->GetCardsIndex(), manager().server->GetPlayersCard()[player->index]);
                return HasFailure();
            },
            3000));
        ASSERT_FALSE(HasFailure());
        if (refills > 1) break;
        wait(0.6);
        user.click("leaveButton");
        wait(0.2);
        before = 0;
        open(8);
    }
    shoot("uno-long-game");
    EXPECT_EQ(manager().table->Top()->number, manager().server->table->tableCards.back()->index);
}

TEST_F(UnoTest, ARefusedCardGoesBackToTheHand) {
    open(2);
    reachOwnTurn();
    uno_card* card = own().accessCards.front();
    const QPointF place = middleOf(*card);
    const size_t held = own().cards.size();
    manager().server->table->ChangeColorPanel = true; // the rules accept nothing now
    dragOut(user, *card);
    wait(1.5);
    EXPECT_EQ(own().cards.size(), held);
    EXPECT_EQ(middleOf(*card), place);
    EXPECT_TRUE(isDeckWhole());

    manager().server->table->ChangeColorPanel = false;
    dragOut(user, *card);
    wait(0.7);
    EXPECT_EQ(manager().table->Top(), card);
}

TEST_F(UnoTest, WhoTapsACardLearnsHowToPlayIt) {
    open(2);
    reachOwnTurn();
    user.click(middleOf(*own().accessCards.front()));
    EXPECT_TRUE(stepUntil([this] { return user.findText("برای بازی، برگ را روی میز رها کن"); }, 1));
    EXPECT_TRUE(manager().isYourTurn());
}

#include "BackgammonFixture.h"
#include "Taps.h"

#include "Games/Backgammon/Panels/backgamon_Reset.h"
#include "Logging/VelkLog.h"
#include "UI/Sound/SoundManager.h"

TEST_F(BackgammonTest, AMatchIsPlayedByTapsAlone) {
    open(1);
    user.wait(1);
    shoot("backgammon-loading");
    user.wait(3);
    shoot("backgammon-starter");
    for (int i = 0; i < 50; ++i) {
        user.wait(0.3);
        tapAtBackgammon(user);
    }
    shoot("backgammon-game");
    ASSERT_TRUE(playBackgammonToTheEnd(user));
    user.wait(0.5);
    shootOnPhones("backgammon-result");
    user.click("leaveButton");
    user.wait(0.1);
    EXPECT_EQ(app.scenes().count(), 1);
    EXPECT_TRUE(VelkManager::Instance()->SceneManage->UIRootObject->isActive());
}

//! Plays the user's side by chance without a hand: taps would take longer than the rounds themselves.
static void playAtOnce(backgamon_manager& table, gamelogic::Random& random) {
    backgamon_dicemanager& dice = *table.DiceManager;
    const auto can = [&dice](const char* deed) { return dice.property(deed).toBool(); };
    if (table.Nut_Movementing || dice.isUndoing()) return;
    if (can("canRoll")) return dice.StartTakeDiceAnimation();
    if (can("canUndo") && random.range(0, 12) == 0) return dice.Click_Undo();
    if (can("canSwap") && random.range(0, 4) == 0) dice.Change_DiceSelect();
    std::vector<backgamon_line*> offered;
    for (backgamon_line* line : table.AllLines())
        if (line->isOffered()) offered.push_back(line);
    if (!offered.empty()) return offered[size_t(random.range(0, int(offered.size())))]->RequestToClick();
    if (can("canFinish")) dice.Click_Done();
}

//! Two hundred rounds, in several tests that can run side by side.
class BackgammonRoundsTest : public BackgammonTest, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(ByChance, BackgammonRoundsTest, testing::Range(0, 5));

TEST_P(BackgammonRoundsTest, FollowTheRulesModel) {
    random = gamelogic::SeededRandom(quint64(GetParam()));
    open(1000);
    // A day of play: what nobody sees, hears or reads is left out
    app.window().hide();
    SoundManager::Instance()->StopBackgroundMusic(false);
    VelkLog::SetEnableLogs(false);
    gamelogic::SeededRandom choices(quint64(GetParam()) + 3);
    const gamelogic::BackgamonLogic& model = *manager().server;

    // A round's last move clears the model's board at once, the table's a little later
    bool isSetUp = true;
    double sinceRound = 0;
#ifdef __SANITIZE_ADDRESS__
    constexpr int wanted = 8; // each takes a second there
#else
    constexpr int wanted = 40;
#endif
    int rounds = 0, compared = 0;
    while (rounds < wanted) {
        app.loop().step(0.05);
        sinceRound += 0.05;
        ASSERT_LT(sinceRound, 3600) << "nothing goes on in round " << rounds;
        if (std::exchange(rounds, model.Round) != model.Round) {
            sinceRound = 0;
            isSetUp = false;
        }
        const bool isPause = manager().panel_reset->object()->isActive();
        if (!isSetUp) {
            ASSERT_FALSE(dice().isRolling());
            ASSERT_TRUE(model.dice_manager->Active_Dices.empty());
            isSetUp = isPause;
        } else if (isPause) {
            ASSERT_FALSE(dice().isRolling());
        } else if (!manager().Nut_Movementing && !dice().isUndoing()) {
            ++compared;
            ASSERT_EQ(checkers(), model.GetAllLinesData()) << "round " << rounds;
        }
        playAtOnce(manager(), choices);
    }
    EXPECT_GT(compared, 10000);
    VelkLog::SetEnableLogs(true);
}

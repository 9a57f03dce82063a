#include "BackgammonFixture.h"

TEST_F(BackgammonTest, AMatchIsPlayedByTapsAlone) {
    open(1);
    gamelogic::SeededRandom random(5);
    table().random.source = &random;
    int n = 0;
    for (int i = 0; i < 2000 && !user.find("leaveButton"); ++i) {
        user.wait(0.3);
        if (i % 60 == 0) user.screenshot(QStringLiteral("/tmp/table-t%1.png").arg(n++));
        if (auto* b = user.find("mainButton"); b && b->isEnabled())
            user.click(b);
        else
            for (auto* l : table().AllLines())
                if (l->isOffered()) {
                    user.click(l->object());
                    break;
                }
    }
    ASSERT_TRUE(user.find("leaveButton"));
    user.wait(1);
    user.screenshot("/tmp/table-end.png");
    user.click("leaveButton");
    user.wait(1);
    user.screenshot("/tmp/table-menu.png");
}

//! Plays side 0 by chance, with a change of mind now and then.
class ScriptedPlayer {
public:
    explicit ScriptedPlayer(std::uint64_t seed) : m_random(seed) {}

    void act(backgamon_manager& table) {
        backgamon_dicemanager& dice = *table.DiceManager;
        if (table.Nut_Movementing || dice.isUndoing()) return;
        if (dice.property("canRoll").toBool()) return dice.StartTakeDiceAnimation();
        if (dice.property("canUndo").toBool() && m_random.range(0, 12) == 0) return dice.Click_Undo();
        if (dice.property("canSwap").toBool() && m_random.range(0, 4) == 0) dice.Change_DiceSelect();
        std::vector<backgamon_line*> offered;
        for (backgamon_line* line : table.AllLines())
            if (line->isOffered()) offered.push_back(line);
        if (!offered.empty())
            return offered[size_t(m_random.range(0, int(offered.size())))]->RequestToClick();
        if (dice.property("canFinish").toBool()) dice.Click_Done();
    }

private:
    gamelogic::SeededRandom m_random;
};

static QList<QList<QList<int>>> checkersOn(const backgamon_manager& table) {
    QList<QList<QList<int>>> all;
    for (const auto* group : {&table.lines, &table.Win_lines, &table.Die_lines}) {
        all.append(QList<QList<int>>());
        for (const backgamon_line* line : *group) {
            all.last().append(QList<int>());
            for (const backgamon_nut* nut : line->nuts)
                all.last().last().append(nut->Index);
        }
    }
    return all;
}

TEST_F(BackgammonTest, TwoHundredRoundsFollowTheRulesModel) {
    open(1000);
    gamelogic::SeededRandom random(7);
    table().random.source = &random;
    app.window().hide();
    ScriptedPlayer player(3);
    const auto& model = *table().server;
    bool isSetUp = true; // the table has been set up for the present round

    double sinceRound = 0;
    int rounds = 0, compared = 0;
    while (rounds < 200) {
        app.loop().step(0.05);
        sinceRound += 0.05;
        ASSERT_LT(sinceRound, 3600) << "nothing goes on in round " << rounds;
        const bool isPause = table().panel_reset->object()->isActive();
        if (isPause || model.Round != table().Round) {
            ASSERT_FALSE(dice().isRolling());
            ASSERT_TRUE(model.dice_manager->Active_Dices.empty());
        }
        if (model.Round != rounds) {
            rounds = model.Round;
            sinceRound = 0;
            isSetUp = false;
        }
        if (isPause)
            isSetUp = true;
        else if (isSetUp && !table().Nut_Movementing && !dice().isUndoing()) {
            ++compared;
            ASSERT_EQ(checkersOn(table()), model.GetAllLinesData()) << "round " << rounds;
        }
        player.act(table());
    }
    EXPECT_GT(compared, 10000);
}

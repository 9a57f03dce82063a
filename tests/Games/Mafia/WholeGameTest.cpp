#include "Games/Mafia/MafiaTableTest.h"

#include "Referees/MafiaReferee.h"

using WholeGameTest = MafiaTableTest;

TEST_F(WholeGameTest, OnePersonAgainstBots) {
    sit(3);
    pass(3.8);
    shoot("mafia-deal");
    pass(5);
    shoot("mafia-role");
    EXPECT_TRUE(user.click("turnCard"));
    pass(2);
    shoot("mafia-role-back");
    ASSERT_TRUE(stepUntil([&] { return manager().gameState == GameState::DayTalking; }));
    pass(1);
    shoot("mafia-caption");
    ASSERT_TRUE(stepUntil([&] { return user.find("skip") != nullptr; }, 100));
    EXPECT_TRUE(user.click("microphone"));
    pass(0.5);
    EXPECT_TRUE(seat(3).IsMicrophoneActive);
    EXPECT_TRUE(user.click("seat5/touch"));
    pass(0.5);
    EXPECT_EQ(int(seat(5).ProfileTarget), 2);
    shootOnPhones("mafia-own-turn");
    EXPECT_TRUE(user.click("skip"));
    ASSERT_TRUE(stepUntil([&] { return messages().Turn == 4; }, 2));

    const std::pair<GameState, const char*> phases[] = {{GameState::Night, "mafia-night"},
                                                        {GameState::DayTalking, "mafia-day"},
                                                        {GameState::Vote, "mafia-vote"}};
    for (const auto& [phase, picture] : phases) {
        ASSERT_TRUE(stepUntil([&, phase = phase] { return manager().gameState == phase; }, 900)) << picture;
        pass(phase == GameState::Vote ? 7 : 5);
        shoot(picture);
    }
    EXPECT_TRUE(user.click("vote"));
    pass(0.5);
    EXPECT_TRUE(seat(3).IsVoted);

    ASSERT_TRUE(stepUntil([&] { return user.find("leaveButton") != nullptr; }, 9000, 0.1));
    pass(3);
    shootOnPhones("mafia-result");
    const auto& referee = static_cast<const referees::MafiaReferee&>(*server);
    EXPECT_EQ(messages().FinishGame, referee.logic().GetWinnerTeam());
    EXPECT_EQ(VelkManager::Instance()->userData->gameResult.size(), 10);
    EXPECT_TRUE(user.click("leaveButton"));
    pass(0.5);
    EXPECT_EQ(app.scenes().count(), 1);
}

TEST_F(WholeGameTest, AWatcherSeesNoHiddenRole) {
    sit(-1);
    bool sawNight = false;
    ASSERT_TRUE(stepUntil(
        [&] {
            sawNight |= manager().gameState == GameState::Night;
            for (const MafiaUIPlayer* player : manager().players)
                EXPECT_EQ(player->property("role").toString(), QString()) << player->number();
            return manager().gameState == GameState::Vote || testing::Test::HasFailure();
        },
        900));
    EXPECT_TRUE(sawNight);
    shoot("mafia-watcher");
    EXPECT_FALSE(user.find("ownRole"));
    EXPECT_TRUE(user.find("seat0"));
}

#include "MafiaGame.h"

#include <map>

TEST(MafiaDay, SpeakersGoRoundTheTable) {
    const std::map<int, QList<int>> everybody = {{0, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9}},
                                                 {1, {9, 8, 7, 6, 5, 4, 3, 2, 1, 0}},
                                                 {2, {5, 6, 7, 8, 9, 0, 1, 2, 3, 4}},
                                                 {7, {4, 3, 2, 1, 0, 9, 8, 7, 6, 5}}};
    const std::map<int, QList<int>> seven = {{0, {0, 2, 3, 5, 7, 8, 9}},
                                             {1, {9, 8, 7, 5, 3, 2, 0}},
                                             {2, {5, 7, 8, 9, 0, 2, 3}},
                                             {3, {3, 2, 0, 9, 8, 7, 5}}};
    MafiaGame table;
    for (const auto& [day, order] : everybody) {
        table.game.GenerateTurnOrder(day);
        EXPECT_EQ(table.game.turnOrder, order) << day;
    }
    for (const int seat : {1, 4, 6})
        table.remove(seat);
    for (const auto& [day, order] : seven) {
        table.game.GenerateTurnOrder(day);
        EXPECT_EQ(table.game.turnOrder, order) << day;
    }
}

TEST(MafiaDay, PhasesWithoutTurnsPassInTheSameCall) {
    MafiaGame table;
    EXPECT_FALSE(table.logic.EndPlayerTurn(3)) << "not his turn";
    for (int i = 0; i < 9; ++i)
        table.endTurn();
    EXPECT_EQ(table.game.gameState, GameState::DayTalking);
    table.endTurn();
    EXPECT_EQ(table.game.gameState, GameState::Night) << "no vote on the first day";
    table.logic.EndNight();
    EXPECT_EQ(table.game.gameState, GameState::DayTalking) << "no inquiry at the second day's dawn";

    table.pass(1, GameState::Vote);
    for (int i = 0; i < 9; ++i)
        table.endTurn();
    EXPECT_EQ(table.game.gameState, GameState::Vote);
    table.endTurn();
    EXPECT_EQ(table.game.gameState, GameState::Night) << "nobody was accused";
    table.logic.EndNight();
    EXPECT_EQ(table.game.gameState, GameState::Inquiry);
}

TEST(MafiaDay, AChallengerSpeaksNext) {
    MafiaGame table;
    EXPECT_FALSE(table.logic.ChallengeRequest(7)) << "not on the first day";
    table.pass(1, GameState::DayTalking); // 9, 8, 7 ... 0
    EXPECT_FALSE(table.logic.ChallengeRequest(9)) << "speaks already";
    EXPECT_TRUE(table.logic.ChallengeRequest(2));
    EXPECT_TRUE(table.logic.ChallengeRequest(5));
    EXPECT_FALSE(table.logic.AcceptChallengeRequest(8, 2)) << "only the speaker accepts";
    EXPECT_TRUE(table.logic.AcceptChallengeRequest(9, 2));
    EXPECT_FALSE(table.logic.AcceptChallengeRequest(9, 5));
    EXPECT_FALSE(table.logic.CancelChallenge(2));
    table.endTurn();
    EXPECT_EQ(table.logic.GetCurrentTurn(), 2);
    EXPECT_EQ(table.logic.GetNextTurn(), 8);
    EXPECT_FALSE(table.logic.ChallengeRequest(5)) << "one at a time";
    table.endTurn();
    EXPECT_EQ(table.logic.GetCurrentTurn(), 8);
    EXPECT_FALSE(table.logic.ChallengeRequest(2)) << "once a day";
    EXPECT_TRUE(table.logic.ChallengeRequest(5));
}

TEST(MafiaDay, HalfTheLivingAccuse) {
    MafiaGame table;
    table.pass(1, GameState::Vote);
    EXPECT_EQ(table.logic.GetCurrentTurn(), 9);
    EXPECT_FALSE(table.logic.SendVoteRequest(9)) << "not against oneself";
    table.vote({0, 1, 2, 3, 3});
    EXPECT_EQ(table.logic.PlayerVotersCount(9), 4);
    EXPECT_FALSE(table.logic.IsPlayerInAccuseds(9));
    table.vote({4});
    EXPECT_TRUE(table.logic.IsPlayerInAccuseds(9));
    EXPECT_TRUE(table.logic.CancelVote(4));
    EXPECT_FALSE(table.logic.CancelVote(4));
    EXPECT_FALSE(table.logic.IsPlayerInAccuseds(9));

    for (const int seat : {0, 1, 2})
        table.remove(seat);
    table.endTurn();
    table.vote({3, 4}); // seven live
    EXPECT_FALSE(table.logic.IsPlayerInAccuseds(8));
    table.vote({5});
    EXPECT_TRUE(table.logic.IsPlayerInAccuseds(8));
}

TEST(MafiaDay, TheFinalVoteChoosesOneOrNobody) {
    struct Case {
        std::initializer_list<int> against9, against8;
        int condemned; //!< -1: nobody
    };
    const Case cases[] = {
        // With two accused, eight have no vote: five are needed, though four are half of them
        {{0, 1, 2, 3, 4}, {5, 6}, 9},
        {{0, 1, 2, 3}, {4, 5, 6, 7}, -1},
        {{0, 1, 2, 3, 4}, {0, 1, 2, 3, 4}, -1}, // as many
        {{0, 1, 2, 3, 4}, {0, 1, 2, 3, 4, 5}, 8},
    };
    for (const Case& vote : cases) {
        SCOPED_TRACE(vote.condemned);
        MafiaGame table;
        table.pass(1, GameState::Vote);
        table.vote({0, 1, 2, 3, 4});
        table.endTurn();
        table.vote({0, 1, 2, 3, 4});
        table.passTo(GameState::Vindication, 9);
        EXPECT_EQ(table.logic.GetNextTurn(), 8) << "in the order of accusation";
        table.passTo(GameState::FinalVote, 9);
        EXPECT_FALSE(table.logic.SendVoteRequest(8)) << "the accused have no vote";
        table.vote(vote.against9);
        table.endTurn();
        table.vote(vote.against8);
        table.endTurn();
        if (vote.condemned < 0) {
            EXPECT_EQ(table.game.gameState, GameState::Night);
            EXPECT_EQ(table.game.LivingCount(), 10);
            continue;
        }
        EXPECT_EQ(table.game.gameState, GameState::Execution);
        EXPECT_EQ(table.logic.GetCurrentTurn(), vote.condemned);
        EXPECT_TRUE(table.alive(vote.condemned)) << "he has the last word";
        table.endTurn();
        EXPECT_EQ(table.game.gameState, GameState::Night);
        EXPECT_FALSE(table.alive(vote.condemned));
    }
}

TEST(MafiaDay, TheArmouredSurviveOneExecution) {
    MafiaGame table;
    for (const int day : {1, 2}) {
        table.pass(day, GameState::Vote);
        table.passTo(GameState::Vote, MafiaGame::Armored);
        table.vote({3, 4, 5, 6, 7, 8});
        table.passTo(GameState::FinalVote, MafiaGame::Armored);
        table.vote({3, 4, 5, 6, 7, 8});
        table.passTo(GameState::Execution, MafiaGame::Armored);
        table.endTurn();
        EXPECT_EQ(table.alive(MafiaGame::Armored), day == 1);
        EXPECT_EQ(openMafiaPhase(table.logic).action.IsArmoredLostHisSheild, day == 1);
        table.logic.EndNight();
        EXPECT_FALSE(table.logic.GetArmoredShield());
    }
}

TEST(MafiaDay, OnlyTheSpeakerHasAnOpenMicrophone) {
    MafiaGame table;
    const auto open = [&] {
        QList<int> seats;
        for (quint8 seat = 0; seat < 10; ++seat)
            if (table.logic.GetPlayerMicrophoneActivity(seat)) seats.append(seat);
        return seats;
    };
    for (quint8 seat = 0; seat < 10; ++seat)
        EXPECT_TRUE(table.logic.ChangeMicroPhoneActivity(seat, true));
    EXPECT_THAT(open(), ElementsAre(0));
    EXPECT_EQ(table.player(0).State, PlayerGameState::Speaking);
    table.endTurn();
    EXPECT_THAT(open(), ElementsAre(1));
    table.logic.ChangeMicroPhoneActivity(1, false);
    EXPECT_THAT(open(), IsEmpty());

    table.pass(0, GameState::Night);
    EXPECT_THAT(open(), ElementsAre(7, 8, 9));
    EXPECT_FALSE(table.logic.ChangeMicroPhoneActivity(0, true));
    for (quint8 seat = 0; seat < 10; ++seat)
        EXPECT_EQ(table.logic.GetPlayerSpeakerActivity(seat), seat >= 7);

    table.pass(1, GameState::Vote);
    EXPECT_THAT(open(), IsEmpty());
    EXPECT_FALSE(table.logic.ChangeMicroPhoneActivity(9, true));

    table.pass(1, GameState::Night);
    table.act(MafiaGame::Godfather, MafiaGame::Mafia);
    table.logic.EndNight();
    table.pass(2, GameState::Night);
    EXPECT_THAT(open(), ElementsAre(8, 9)) << "the dead are silent";
}

TEST(MafiaDay, MarksLastForATurn) {
    MafiaGame table;
    EXPECT_FALSE(table.logic.ChangePlayerTarget(1, 5, 1));
    EXPECT_TRUE(table.logic.ChangePlayerTarget(0, 5, 1));
    EXPECT_EQ(table.logic.GetPlayersSnapshot()[5].Target, Mafia_Player::PlayerTarget::Red);
    EXPECT_FALSE(table.logic.CanPlayerShowSticker(0));
    EXPECT_TRUE(table.logic.CanPlayerShowSticker(1));
    table.endTurn();
    EXPECT_EQ(table.logic.GetPlayersSnapshot()[5].Target, Mafia_Player::PlayerTarget::none);
}

TEST(MafiaInquiry, AMajorityLearnsWhoDied) {
    MafiaGame table;
    for (const int day : {2, 3, 4}) {
        table.pass(day, GameState::Inquiry);
        EXPECT_FALSE(table.logic.GetInquiryResult().IsCurrect);
        if (day == 2) {
            table.remove(0);
            table.remove(7);
            table.logic.EndInquiry();
            continue;
        }
        for (quint8 seat = 1; seat < 5; ++seat)
            EXPECT_TRUE(table.logic.GetInquiryVote(seat));
        EXPECT_FALSE(table.logic.GetInquiryVote(1)) << "twice";
        EXPECT_FALSE(table.logic.GetInquiryVote(0)) << "dead";
        EXPECT_FALSE(table.logic.GetInquiryResult().IsCurrect) << "four of eight";
        table.logic.GetInquiryVote(5);
        const auto result = table.logic.GetInquiryResult();
        EXPECT_TRUE(result.IsCurrect);
        EXPECT_EQ(result.MafiaDeadsCount, 1);
        EXPECT_EQ(result.CitizenDeadsCount, 1);
    }
    table.logic.EndInquiry();
    table.pass(4, GameState::Night);
    table.logic.EndNight();
    EXPECT_EQ(table.game.gameState, GameState::DayTalking) << "a game has two";
}

TEST(MafiaTimers, FirstTurnsAndNightsAfterDeathsAreLonger) {
    MafiaGame table;
    const auto next = [&] {
        const int length = table.logic.GetTimeLength();
        table.endTurn();
        return length;
    };
    EXPECT_EQ(next(), 10500);
    EXPECT_EQ(next(), 7000);
    table.pass(0, GameState::Night);
    EXPECT_EQ(table.logic.GetTimeLength(), 34000);

    table.pass(1, GameState::DayTalking);
    EXPECT_EQ(table.logic.GetTimeLength(), 7000);
    table.logic.ChallengeRequest(2);
    table.logic.AcceptChallengeRequest(9, 2);
    EXPECT_EQ(next(), 7000);
    EXPECT_EQ(next(), 15000) << "the challenger";
    table.pass(1, GameState::Vote);
    EXPECT_EQ(next(), 10500);
    EXPECT_EQ(next(), 5000);
    table.remove(0);
    table.pass(1, GameState::Night);
    EXPECT_EQ(table.logic.GetTimeLength(), 39000);
    table.pass(2, GameState::Inquiry);
    EXPECT_EQ(table.logic.GetTimeLength(), 10000);
}

/*
 * Pins the JSON text of the mafia messages and the message that opens a phase, then checks that
 * requests lacking their data get no answer. Each test builds its own table, moves it with pass,
 * passTo and endTurn, and asks openMafiaPhase or answerMafiaRequest about table.logic as it stands
 * at that moment. Texts are compared whole, so the order and spelling of the members are part of
 * what is kept.
 */
#include "MafiaGame.h"

#include "Core/Records/Serializer.h"

TEST(MafiaMessages, TextsOfRequestsAndAnswers) {
    MafiaAction vote;
    vote.Id = 5;
    vote.RoomId = 70;
    vote.UserId = 9;
    vote.Turn = 3;
    // Members without a value, such as NextTurn, are left out, while empty lists and false flags
    // are written.
    EXPECT_EQ(Serializer::Serialize(vote),
              R"({"Id":5,"RoomId":70,"UserId":9,"Turn":3,"playersRole":[],"playersTeam":[],)"
              R"("PlayersSnapshot":[],"DeadPlayersAtNight":[],"showInquiryAccess":false,)"
              R"("IsArmoredLostHisSheild":false,"IsNegotiated":false})");

    MafiaGame table;
    EXPECT_EQ(Serializer::Serialize(table.logic.GetPlayersSnapshot()[9]),
              R"({"Index":9,"Role":8,"Health":1,"Target":0,"Team":1,"State":0,"IsNightActActive":true,)"
              R"("IsRequestForChallenge":false,"IsChallengeAccepted":false,"IsPlayerAccused":false,)"
              R"("IsPlayerVoted":false,"VoteCount":0,"IsCurrentTurn":false})");
    table.pass(1, GameState::Night);
    // Enumerations travel as numbers. His question is spent by this act, hence NightActActivity is
    // already false in the answer to it.
    const QString result = Serializer::Serialize(table.act(MafiaGame::Detective, 7));
    EXPECT_EQ(result, R"({"ActorRole":4,"Effect":5,"MafiaNightAct":0,"NightActActivity":false,)"
                      R"("IsActDone":true,"ActResult":true,"TargetsIndex":[7],"actorIndex":5,"Message":""})");
    EXPECT_EQ(Serializer::Deserialize<NightActionResult>(result).TargetsIndex, QList<quint8>{7});

    // A game in no phase is told as 255, so a reader must expect a number outside the real phases.
    table.game.gameState = GameState::none;
    EXPECT_EQ(MafiaAction(table.logic).GameState, 255);
}

TEST(MafiaMessages, EachPhaseHasItsOpening) {
    MafiaGame table;
    const auto opening = [&] { return openMafiaPhase(table.logic); };
    EXPECT_EQ(opening().todo, Mafia_Server_TalkTurnedPlayer);
    EXPECT_EQ(opening().action.Turn, 0);
    EXPECT_EQ(opening().action.NextTurn, 1);
    table.pass(0, GameState::Night);
    EXPECT_EQ(opening().todo, Mafia_Server_StartNight);
    EXPECT_FALSE(opening().action.Turn);
    table.pass(1, GameState::Vote);
    EXPECT_EQ(opening().todo, Mafia_Server_SetTurnToVotting);
    // Votes come before the move, because Vindication opens with the talk of an accused player.
    table.vote({0, 1, 2, 3, 4});
    table.passTo(GameState::Vindication, 9);
    EXPECT_EQ(opening().todo, Mafia_Server_TalkAccussedPlayer);
    table.endTurn();
    EXPECT_EQ(opening().todo, Mafia_Server_SetTurnToVotting);
    table.vote({0, 1, 2, 3, 4});
    table.endTurn();
    EXPECT_EQ(opening().todo, Mafia_Server_TalkDeadPlayer);
    EXPECT_FALSE(opening().action.NextTurn);
    table.endTurn();
    table.act(MafiaGame::Mafia, 3);
    // The shot is only carried out here, so the list of the dead has to be read afterwards.
    table.logic.EndNight();
    EXPECT_EQ(opening().todo, Mafia_Server_StartInquiring);
    EXPECT_TRUE(opening().action.showInquiryAccess);
    EXPECT_THAT(opening().action.DeadPlayersAtNight, ElementsAre(3));
}

TEST(MafiaMessages, ARequestWithoutItsMembersIsIgnored) {
    MafiaGame table;
    table.pass(1, GameState::DayTalking);
    for (int todo = 4301; todo <= 4343; ++todo)
        EXPECT_FALSE(answerMafiaRequest(table.logic, MessageCodes::TodoEnum(todo), {})) << todo;
    // Turn holds the acting seat in this request: the same effect is ignored from a citizen and
    // answered for the Negotiator.
    MafiaAction change;
    change.Turn = MafiaGame::Citizen;
    change.NegotiatorNightEffect = 1;
    EXPECT_FALSE(answerMafiaRequest(table.logic, Mafia_Client_ChangeNegotiatorNightEffect, change));
    change.Turn = MafiaGame::Negotiator;
    const auto answer = answerMafiaRequest(table.logic, Mafia_Client_ChangeNegotiatorNightEffect, change);
    ASSERT_TRUE(answer);
    // The request asked for 1 and the answer says 6: it carries the effect in force, so getting an
    // answer does not mean that the change was accepted.
    EXPECT_EQ(answer->action.NegotiatorNightEffect, 6) << "he has no gun: nothing changes";
}

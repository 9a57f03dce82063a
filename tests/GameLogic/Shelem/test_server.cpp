/*
 * Plays Shelem through ShelemLogicInterface and checks the answers, the time of a turn, the JSON
 * and the scores. Requests enter by ask and bot moves by waitForBot, which moves a standing clock
 * on and calls Timer; either way the answer arrives in OnResponse, where Server keeps the latest
 * one and counts it. The tests read that copy and use the count to tell a refusal from an answer.
 * One test follows a round message by message, while the last plays a thousand games and recounts
 * their scores.
 */
#include "Core/Records/Utility.h"
#include "GameLogic/Shelem/ShelemLogicInterface.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <numeric>

namespace {

using namespace gamelogic;
using Todo = ObjectForSend::TodoEnum;
using State = ShelemLogic::State;

// Shared by the tests and never set back, so it only moves forward. Time passes for a Server when
// a test adds to it.
DateTime now = DateTime::utcNow();

//! The server of a game, its last answer and a clock that stands still.
struct Server {
    // The random numbers are declared before the server, which is constructed with them. The
    // callback below holds this object's address, so a Server must stay where it was made.
    explicit Server(std::uint64_t seed) : random(seed), server([](const ObjectForSend&) {}, random) {
        Utility::SetClock([] { return now; }, {});
        server.OnResponse = [this](const ShelemAction& action, const TurnObject& turn, Todo todo) {
            answer = action;
            answerTurn = turn;
            code = todo;
            ++answers;
        };
    }
    // The clock is held outside this object and would otherwise stay in place for later tests.
    ~Server() { Utility::SetClock({}, {}); }

    //! Whether the request was answered.
    bool ask(Todo todo, int actor = 0, int value = 0, std::optional<ShelemCard::CardType> trump = {}) {
        ShelemAction action;
        action.actorId = quint8(actor);
        // A bid and a card share the one value. The code of the request decides which of the two
        // members is read.
        action.topBidSelected = action.cardId = quint8(value);
        action.hokme = trump;
        const int before = answers;
        server.HandleData(action, todo);
        return answers != before;
    }
    void waitForBot() {
        // The turn's length comes from the last answer, and the step lands exactly on its end,
        // when the move is due.
        now = now.addMilliseconds(answerTurn.LengthTurnMiliSeconds);
        server.Timer();
    }

    SeededRandom random;
    ShelemLogicInterface server;
    ShelemAction answer;
    TurnObject answerTurn;
    Todo code{};
    int answers = 0;
};

TEST(ShelemServer, ARoundOfMessages) {
    Server s(3);
    ASSERT_TRUE(s.ask(Todo::Shelem_Client_ReadyToPlay));
    EXPECT_EQ(s.code, Todo::Shelem_Server_SendFistBidderAndCards);
    EXPECT_EQ(s.answerTurn.LengthTurnMiliSeconds, 30000);
    EXPECT_EQ(s.answer.playersCards.size(), 4);
    EXPECT_FALSE(s.ask(Todo::Shelem_Client_ReadyToPlay)) << "dealt again";

    const int first = s.answer.turn;
    ASSERT_TRUE(s.ask(Todo::Shelem_Client_Bidding, first, 120));
    EXPECT_EQ(s.code, Todo::Shelem_Server_UpdateBidAndTurn);
    EXPECT_EQ(s.answer.actorId, first);
    EXPECT_EQ(s.answer.actorBid, 120);
    EXPECT_EQ(s.answer.topBidSelected, 120);
    EXPECT_EQ(s.answer.turn, (first + 1) % 4);
    // A bid equal to the top one is not enough.
    EXPECT_FALSE(s.ask(Todo::Shelem_Client_Bidding, s.answer.turn, 120));

    // A refusal does not stop the turn's time, after which the bots pass
    now = now.addMilliseconds(29999);
    s.server.Timer();
    EXPECT_EQ(s.answers, 2);
    now = now.addMilliseconds(1);
    s.server.Timer();
    // The first of three passes. The two waits below bring the others, which leaves the first
    // bidder as king.
    EXPECT_TRUE(s.answer.IsActorPass);
    s.waitForBot();
    s.waitForBot();

    ASSERT_EQ(s.code, Todo::Shelem_Server_SetKingAndShowExtraCards);
    EXPECT_EQ(s.answer.king, first);
    EXPECT_EQ(s.answer.turn, first);
    EXPECT_EQ(s.answer.playersDataBeforeAction[first].cards.size(), 12);
    // Looks at the lowest three bits only: 3 means on turn and king, with the bit for a passed bid
    // clear.
    EXPECT_EQ(s.answer.playersDataBeforeAction[first].IsTurn_IsKing_IsPassBid_Team & 7, 3);
    EXPECT_EQ(s.answerTurn.LengthTurnMiliSeconds, 7000);
    const auto extra = s.answer.extraCards;
    EXPECT_EQ(extra.size(), 6);

    s.waitForBot();
    ASSERT_EQ(s.code, Todo::Shelem_Server_StartPlayingCard);
    EXPECT_EQ(s.answer.extraCards, extra);
    // The data show the hand before the action: 18 cards here, with the extra ones taken but the
    // six not yet laid aside, and 12 in the message before.
    EXPECT_EQ(s.answer.playersDataBeforeAction[first].cards.size(), 18);
    EXPECT_EQ(s.answer.tableMatch->winnerPlayerId, first);
    // The discards are kept as a first trick won by the king. Even seats form team 0 and odd seats
    // team 1, and his team starts the round with that score.
    EXPECT_EQ(first % 2 ? s.answer.team1RoundScore : s.answer.team0RoundScore, s.answer.tableMatch->score);
    EXPECT_FALSE(s.answer.hokme);

    s.waitForBot();
    ASSERT_EQ(s.code, Todo::Shelem_Server_PlayCardResponse);
    EXPECT_EQ(s.answerTurn.LengthTurnMiliSeconds, 13000);
    EXPECT_LT(s.answer.cardId, 52) << "a bot does not begin with a joker";
    // The bot names the suit of its own first card. Dividing the id by 13 gives the suit, as for
    // 30 / 13 = 2.
    EXPECT_EQ(int(*s.answer.hokme), s.answer.cardId / 13);

    // Twelve tricks of four are 48 cards, and one has been played, so 47 remain.
    for (int i = 1; i < 48; ++i)
        s.waitForBot();
    ASSERT_EQ(s.code, Todo::Shelem_Server_ResetGameAndStartBidding);
    EXPECT_EQ(s.answer.gameState, int(State::Bidding));
    EXPECT_EQ(s.answer.turn, (first + 1) % 4);
    EXPECT_EQ(s.answer.hokme, ShelemCard::CardType::None);
    EXPECT_EQ(s.answer.topBidSelected, 100);
    // One message closes the old round and opens the new one: it still shows the last trick, next
    // to freshly dealt hands.
    EXPECT_EQ(s.answer.tableMatch->cardsPlayed.size(), 4);
    EXPECT_EQ(s.answer.playersCards[0].size(), 12);
    ASSERT_EQ(s.answer.reoundScores.size(), 1);
    EXPECT_EQ(s.answer.reoundScores[0].team1TotalScore, s.answer.team1TotalScore);
    EXPECT_EQ(s.answerTurn.LengthTurnMiliSeconds, 30000);
}

TEST(ShelemServer, ABotMayNeedLessThanItsTurn) {
    Server s(3);
    s.ask(Todo::Shelem_Client_ReadyToPlay);
    // A turn can be shortened but not lengthened again: 5000 after 2000 changes nothing, and the
    // bot moves at 2000. The next turn has its full time.
    s.server.ShortenTurn(2000);
    s.server.ShortenTurn(5000);
    now = now.addMilliseconds(1999);
    s.server.Timer();
    EXPECT_EQ(s.answers, 1);
    now = now.addMilliseconds(1);
    s.server.Timer();
    EXPECT_EQ(s.answers, 2);
    EXPECT_EQ(s.answerTurn.LengthTurnMiliSeconds, 30000);
}

TEST(ShelemServer, Wire) {
    SeededRandom random(1);
    ObjectForSend last;
    ShelemLogicInterface server([&](const ObjectForSend& message) { last = message; }, random);
    server.HandleData({}, Todo::Shelem_Client_ReadyToPlay);
    const quint8 first = server.Logic().turn;
    ShelemAction bid;
    bid.actorId = first;
    bid.topBidSelected = 105;
    // Members without a value, such as hokme, do not appear in the text. The first bidder comes
    // from the deal, so his seat is filled in.
    EXPECT_EQ(Serializer::Serialize(bid),
              QStringLiteral(
                  R"({"Id":0,"RoomId":0,"UserId":0,"gameState":0,"actorId":%1,"turn":0,"topBidSelected":105,)"
                  R"("actorBid":0,"IsActorPass":false,"king":0,"team0TotalScore":0,"team1TotalScore":0,)"
                  R"("team0RoundScore":0,"team1RoundScore":0,"cardId":0})")
                  .arg(first));
    server.HandleData(bid, Todo::Shelem_Client_Bidding);

    EXPECT_EQ(last.todo, 2103);
    EXPECT_TRUE(last.state.isEmpty());
    EXPECT_TRUE(last.objectDataType.isEmpty());
    // The action comes first and the turn second; a reader has to take them by position, as
    // objectDataType is empty.
    ASSERT_EQ(last.objectData.size(), 2);
    const auto action = Serializer::Deserialize<ShelemAction>(last.objectData[0]);
    EXPECT_EQ(action.playersDataBeforeAction.size(), 4);
    EXPECT_EQ(action.playersDataBeforeAction[3].cards, server.Logic().GetPlayersCards()[3]);
    EXPECT_EQ(Serializer::Deserialize<TurnObject>(last.objectData[1]).LengthTurnMiliSeconds, 30000);
}

//! What a round should have brought, counted from its tricks.
std::array<int, 2> resultsOf(const ShelemTable& table, const ShelemRoundScoreData& round) {
    std::array<int, 2> points{}, tricks{};
    for (const ShelemMatch& trick : table.matches) {
        points[*trick.winnerPlayerId % 2] += trick.score;
        // The first entry holds the king's discards. Its points count but it is no trick, which is
        // why it is told apart by its address.
        tricks[*trick.winnerPlayerId % 2] += &trick != &table.matches.first();
    }
    EXPECT_EQ(points[0] + points[1], 200);
    EXPECT_EQ(tricks[0] + tricks[1], 12);
    const int king = round.crownIconTeam;
    // The 400 has to be set before the bid is checked, or a king with all tricks and a bid of 205
    // would be counted as failing with 200. For a failed bid only the king's side changes: 110
    // points on a bid of 120 become -120, and the others keep their 90.
    if (tricks[0] == 12 || tricks[1] == 12) points[tricks[0] == 12 ? 0 : 1] = 400;
    if (tricks[king] == 0)
        points[king] = -2 * round.selectedBid;
    else if (points[king] < round.selectedBid)
        points[king] = -round.selectedBid;
    return points;
}

// In every other game somebody keeps sending whatever comes to mind; some of it is a fair move.
TEST(ShelemServer, ThousandGamesEndAndTheirPointsAddUp) {
    for (int seed = 0; seed < 1000 && !testing::Test::HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        Server s(seed);
        SeededRandom dice(seed);
        s.ask(Todo::Shelem_Client_ReadyToPlay);
        const ShelemLogic& game = s.server.Logic();
        int rounds = 0;
        for (int step = 0; !game.IsFinished(); ++step) {
            ASSERT_LT(step, 20000) << "the game does not end";
            constexpr Todo codes[] = {Todo::Shelem_Client_ReadyToPlay, Todo::Shelem_Client_Bidding,
                                      Todo::Shelem_Client_RemoveExtraCards,
                                      Todo::Shelem_Client_PlayCardRequest};
            // Only odd seeds send these. Seats 4 and 5, high card ids and odd suits are meant to
            // occur, while the upper end of a range is left out, so codes[4] is never read. It
            // stops as soon as a round ends, before another move can disturb the tricks that are
            // counted below.
            for (int i = 0; seed % 2 && game.RoundCount == rounds && i < 5; ++i)
                s.ask(codes[dice.range(0, 4)], dice.range(0, 6), dice.range(0, 256),
                      ShelemCard::CardType(dice.range(0, 8)));
            // A request above may have ended the round already, and then no bot may move before
            // the results are compared.
            if (game.RoundCount == rounds) s.waitForBot();
            if (game.RoundCount == rounds) continue;
            rounds = game.RoundCount;
            ASSERT_EQ(s.answer.reoundScores.size(), rounds);
            const ShelemRoundScoreData& round = s.answer.reoundScores.last();
            const auto results = resultsOf(game.table, round);
            EXPECT_EQ(round.team0TotalScore - round.team0PastTotalScore, results[0]);
            EXPECT_EQ(round.team1TotalScore - round.team1PastTotalScore, results[1]);
        }
        EXPECT_EQ(s.code, Todo::Shelem_Server_FinishGame);
        // Team 0 is looked at first, so it is the expected winner even when both have reached 400.
        EXPECT_EQ(game.gameState, game.table.team0.TotalScore >= 400 ? State::Team0Win : State::Team1Win);
        const int answers = s.answers;
        s.waitForBot();
        EXPECT_EQ(s.answers, answers) << "somebody plays on";
    }
}

} // namespace

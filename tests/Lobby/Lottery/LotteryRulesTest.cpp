#include "Core/Records/GameResult.h"
#include "Lobby/Lottery/LotteryEventController.h"
#include "Lobby/Lottery/LotteryHistoryManager.h"
#include "Lobby/Lottery/LotterySerializer.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

#include <ctime>

namespace {

using namespace LotteryTime;
using State = LotteryEventState;

TimeSpan seconds(qint64 count) { return TimeSpan(count * TimeSpan::TicksPerSecond); }

//! In Tehran, whose clocks are 3:30 ahead of UTC.
class LotteryRules : public testing::Test {
protected:
    LotteryRules() { setZone("Asia/Tehran"); }
    ~LotteryRules() override { setZone(m_before); }
    static void setZone(const QByteArray& zone) {
        zone.isNull() ? qunsetenv("TZ") : qputenv("TZ", zone);
        tzset();
    }
    const QByteArray m_before = qgetenv("TZ");
    const DateTime now{2026, 1, 10, 12, 0, 0, DateTime::Kind::Utc};
};

TEST_F(LotteryRules, BeforeDuringAtTheEndAndAfter) {
    const auto at = [this](qint64 count) { return std::optional(now + seconds(count)); };
    const DateTime wall(2026, 1, 10, 15, 30, 1); // a second from now on the clocks of Tehran
    const struct {
        std::optional<DateTime> start, end;
        State state;
        bool isActive;
    } cases[] = {
        {at(1), at(9), State::NotStarted, false}, {at(0), at(9), State::Active, true},
        {at(-9), at(0), State::Ended, true}, // the end itself belongs to the event for the choice alone
        {at(-9), at(-1), State::Ended, false},    {{}, {}, State::Active, false},
        {wall, {}, State::NotStarted, false},     {wall.addSeconds(-1), wall, State::Active, true},
    };
    for (const auto& c : cases) {
        const LotteryModel lottery{.startDateTime = c.start, .endDateTime = c.end};
        EXPECT_EQ(GetEventState(lottery, now), c.state) << &c - cases;
        EXPECT_EQ(IsEventActive(lottery, now), c.isActive) << &c - cases;
    }

    const LotteryModel over{.id = 1, .endDateTime = at(-5)}, longOver{.id = 2, .endDateTime = at(-50)},
        later{.id = 3, .startDateTime = at(9)}, next{.id = 4, .startDateTime = at(3)},
        runs{.id = 5, .startDateTime = at(-1), .endDateTime = at(9)},
        runsLonger{.id = 6, .startDateTime = at(-2), .endDateTime = at(9)};
    EXPECT_EQ(GetBestLottery({longOver, over}, now)->id, 1);
    EXPECT_EQ(GetBestLottery({over, later, next}, now)->id, 4);
    EXPECT_EQ(GetBestLottery({next, runs, runsLonger}, now)->id, 6);
    EXPECT_EQ(GetBestLottery({LotteryModel{}}, now), nullptr);
}

TEST_F(LotteryRules, TimeInWords) {
    const struct {
        qint64 count;
        const char *left, *past;
    } cases[] = {{0, "0 ثانیه", "چند لحظه"},
                 {59, "59 ثانیه", "چند لحظه"},
                 {61, "1 دقیقه و 1 ثانیه", "1 دقیقه"},
                 {3600, "1 ساعت و 0 دقیقه", "1 ساعت"},
                 {86400 * 40 + 7200, "40 روز و 2 ساعت", "40 روز"}};
    for (const auto& [count, left, past] : cases) {
        EXPECT_EQ(FormatTimeSpan(seconds(count)), left);
        EXPECT_EQ(FormatTimeSpanPast(seconds(count)), past);
    }
}

TEST_F(LotteryRules, EachPrizeHasAnEqualShareOfTheWay) {
    const QList<LotteryPrizeItemModel> prizes = {{.ticketRequired = 100},
                                                 {.ticketRequired = 1000},
                                                 {.ticketRequired = 1100},
                                                 {.ticketRequired = 9100}};
    const std::pair<int, double> cases[] = {{0, 0},       {50, 0.125},   {100, 0.25}, {550, 0.375},
                                            {1100, 0.75}, {5100, 0.875}, {9100, 1},   {20000, 1}};
    for (const auto& [current, fill] : cases)
        EXPECT_FLOAT_EQ(float(LotteryEventController::CalculateProgressFillAmount(prizes, current)),
                        float(fill));
    EXPECT_EQ(LotteryEventController::CalculateProgressFillAmount({}, 5), 0);
}

TEST_F(LotteryRules, WinnersOfThePast) {
    const auto prize = [](int id) {
        return LotteryHistoryPrizeItemDto{.prize = LotteryWinnerPrizeDto{.id = id}};
    };
    const auto winner = [](int user, int prize) {
        return LotteryWinnerItemDto{.user = LotteryWinnerUserDto{.id = user},
                                    .prize = LotteryWinnerPrizeDto{.id = prize}};
    };
    LotteryHistoryDto lottery;
    lottery.prizes = {prize(1), prize(2), prize(3), prize(4)};
    lottery.winners = {
        winner(30, 3), winner(20, 2), winner(90, 99), {.prize = LotteryWinnerPrizeDto{.id = 4}}};
    QList<int> winners;
    for (int i = 0; i < lottery.prizes.size(); ++i) {
        const LotteryWinnerItemDto* found = LotteryHistoryManager::FindWinnerForPrize(lottery, i);
        winners << (found ? found->user->id : 0);
    }
    EXPECT_EQ(winners, QList<int>({0, 20, 30, 0})) << "nobody stands in two places";
    lottery.winners = {winner(90, 99)};
    EXPECT_EQ(LotteryHistoryManager::FindWinnerForPrize(lottery, 0)->user->id, 90);

    // Already the next day in Tehran
    EXPECT_EQ(LotteryHistoryManager::FormatDate("2024-09-21T21:00:00Z"), "1403/07/01");
    EXPECT_EQ(LotteryHistoryManager::FormatDate("soon"), "soon");
    EXPECT_EQ(LotteryHistoryManager::FormatDate(""), "");
}

TEST_F(LotteryRules, TextsWithSmallKeys) {
    const GameResult result{.UserId = 3, .prizeGameResults = {{.MainUnitId = 4}}};
    const QString text = LotterySerializer::Serialize(result);
    EXPECT_TRUE(text.contains("\"userId\":3") && text.contains("\"mainUnitId\":4")) << text.toStdString();
    EXPECT_EQ(LotterySerializer::Deserialize<GameResult>("{\"userId\":5,\"other\":[1]}").UserId, 5);
}

} // namespace

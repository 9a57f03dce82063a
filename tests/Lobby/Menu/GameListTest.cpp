#include "Lobby/Menu/GameList.h"
#include "Core/Records/Serializer.h"
#include "Core/Records/Utility.h"
#include "Lobby/Menu/MainMenuPanel.h"
#include "QtPrinters.h"

#include <gtest/gtest.h>

namespace {

std::shared_ptr<Game> game(int id, const char* name, std::optional<int> state, std::optional<int> priority,
                           int mode = 0) {
    auto game = std::make_shared<Game>();
    game->Id = id;
    game->Name = name;
    game->GameMode = quint8(mode ? mode : id % 2 ? 32 : 2);
    if (state) game->State = quint8(*state);
    game->Priority = priority;
    return game;
}

TEST(GameList, OneEntryForBothRecordsByPriority) {
    const auto entries = gamesForShow({
        game(10, "Hokm", 3, 7),
        game(9, "Hokm", 1, 5),
        game(5, "Mensch", 2, 5),
        game(21, "Chess", {}, {}),
        game(25, "UNO", 0, 1), // off
        game(26, "UNO", 0, 1),
        game(1, "Dooz", 1, 1, 34), // neither online nor offline alone
        game(13, "Spades", 4, 9),
        game(14, "Spades", 1, 9),
    });
    QStringList told;
    for (const GameListForShow& entry : entries)
        told << QString("%1 %2 %3 %4%5")
                    .arg(entry.Name)
                    .arg(entry.Id)
                    .arg(entry.State ? int(*entry.State) : -1)
                    .arg(entry.gameOnline ? "on" : "")
                    .arg(entry.gameOffline ? "off" : "");
    EXPECT_EQ(told, QStringList({"Chess 21 -1 on", "Mensch 5 2 on", "Hokm 9 1 onoff", "Spades 13 1 onoff"}));
}

TEST(GameList, CoverByState) {
    const std::pair<std::optional<quint8>, GameList::Cover> cases[] = {
        {quint8(1), GameList::Open},   {quint8(2), GameList::ComingSoon}, {quint8(3), GameList::InWork},
        {quint8(4), GameList::Closed}, {quint8(9), GameList::Closed},     {std::nullopt, GameList::Closed}};
    for (const auto& [state, cover] : cases)
        EXPECT_EQ(GameList::coverOf(state), cover);
}

TEST(GameList, LotteryRunsByTheServersClock) {
    // The device is an hour behind
    Utility::SetClock([] { return DateTime(2026, 5, 1, 12, 0, 0, DateTime::Kind::Utc); },
                      [] { return TimeSpan(TimeSpan::TicksPerHour); });
    const auto at = [](int hour, int minute) {
        return DateTime(2026, 5, 1, hour, minute, 0, DateTime::Kind::Utc);
    };
    const auto online = game(9, "Hokm", 1, 1);
    UserData data;
    const auto shown = [&] { return runningLottery(data, online.get()); };

    data.lotteryModel = {{.gameId = 9, .startDateTime = at(11, 0), .endDateTime = at(12, 30)}};
    EXPECT_EQ(shown(), nullptr);
    data.lotteryModel = {
        {.gameId = 9, .startDateTime = at(11, 0), .endDateTime = at(14, 0), .enableOnlineBtn = true},
        {.gameId = 9, .startDateTime = at(11, 0), .endDateTime = at(13, 30)},
        {.gameId = 11, .startDateTime = at(11, 0), .endDateTime = at(14, 0), .enableOnlineBtn = true}};
    ASSERT_NE(shown(), nullptr);
    EXPECT_FALSE(shown()->enableOnlineBtn);
    EXPECT_EQ(runningLottery(data, nullptr), nullptr);
    Utility::SetClock({}, {});
}

TEST(MainMenu, AmountsOfTheWallet) {
    const std::pair<qint64, const char*> cases[] = {{0, "0"},
                                                    {999, "999"},
                                                    {1000, "1.0K"},
                                                    {1234, "1.2K"},
                                                    {999'999, "1000.0K"},
                                                    {1'000'000, "1.0M"},
                                                    {2'500'000, "2.5M"},
                                                    {-5, "-5"}};
    for (const auto& [value, text] : cases)
        EXPECT_EQ(MainMenuPanel::FormatNumber(value), text);
}

} // namespace

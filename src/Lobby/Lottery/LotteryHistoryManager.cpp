/*
 * Fetches the finished lotteries from the server and turns each into a map that QML can show. The
 * first showing starts a coroutine, which keeps the records, builds their blocks and announces the
 * start and the end of loading through one signal. Each block joins a lottery's first prizes with
 * their winners, its dates as Persian days and the icon of its game. A null list marks what hasn't
 * been loaded yet, as distinct from an empty one.
 */
#include "Lobby/Lottery/LotteryHistoryManager.h"

#include "Core/App/VelkManager.h"
#include "Core/Records/PersianDate.h"
#include "Host/Tasks/Detach.h"
#include "Host/Tasks/Wanted.h"
#include "Logging/VelkLog.h"
#include "Network/Api/WebApiClient/VelkApi.h"

using namespace Qt::StringLiterals;

static constexpr int shownPrizes = 5;

void LotteryHistoryManager::onShown() {
    if (_lotteries.isNull() && !m_isLoading) host::detach(LoadAndBuildLotteryHistory(), "lottery history");
}

QCoro::Task<> LotteryHistoryManager::LoadAndBuildLotteryHistory() {
    const VelkManager* root = VelkManager::Instance();
    // Leaving before the flag is set keeps the list null and the manager idle, so the next showing
    // tries again.
    if (!root || !root->velkApi) co_return;
    // Set before the wait, so that another showing in the meantime starts no second request.
    m_isLoading = true;
    emit changed();
    _lotteries = co_await whileAlive(this, root->velkApi->GetLotteryWinner());
    _lotteries.removeIf(
        [](const LotteryHistoryDto& lottery) { return lottery.id == 0; }); // null in the answer
    m_isLoading = false;
    m_blocks.clear();
    for (const LotteryHistoryDto& lottery : std::as_const(_lotteries))
        m_blocks.append(block(lottery));
    emit changed();
}

QString LotteryHistoryManager::FormatDate(const QString& rawDate) {
    const auto date = DateTime::fromText(rawDate.toStdString());
    if (!date) return rawDate;
    // The day is taken in the local time zone, so a late evening in UTC can already be the next
    // day here.
    return persian::dayText(date->toLocal().date());
}

// The result points into the lottery's own winners and lives no longer than they do; the index
// must lie within its prizes. A match by id goes before one by place: with prizes 7 and 8 and a
// sole winner holding 8, index 0 gives null and index 1 gives that winner.
const LotteryWinnerItemDto* LotteryHistoryManager::FindWinnerForPrize(const LotteryHistoryDto& lottery,
                                                                      int prizeIndex) {
    const auto isPrizeOf = [](const LotteryHistoryPrizeItemDto& item, const LotteryWinnerItemDto& winner) {
        return item.prize && winner.prize && item.prize->id == winner.prize->id;
    };
    for (const LotteryWinnerItemDto& winner : lottery.winners)
        if (winner.user && isPrizeOf(lottery.prizes[prizeIndex], winner)) return &winner;
    // By place, unless the winner already stands at another prize
    if (prizeIndex >= lottery.winners.size()) return nullptr;
    const LotteryWinnerItemDto& winner = lottery.winners[prizeIndex];
    const bool isListed = std::any_of(lottery.prizes.begin(), lottery.prizes.end(),
                                      [&](const auto& item) { return isPrizeOf(item, winner); });
    return winner.user && !isListed ? &winner : nullptr;
}

QVariantMap LotteryHistoryManager::block(const LotteryHistoryDto& lottery) {
    QString gameIcon;
    if (!lottery.IsMultiGameLottery()) {
        const auto id = lottery.GetSingleGameId();
        for (const auto& game : std::as_const(VelkManager::Instance()->userData->ServerGames))
            if (game && id == game->Id) gameIcon = game->Icon;
        if (gameIcon.isEmpty())
            VelkLog::Warning(u"[LotteryHistoryItemView] Game icon not found for Game ID: %1"_s.arg(
                id ? QString::number(*id) : QString()));
    }
    QVariantList prizes;
    // The limit counts places, not entries: of six prizes whose first is null, places 1 to 4 give
    // four entries.
    for (int i = 0; i < std::min<qsizetype>(shownPrizes, lottery.prizes.size()); ++i) {
        if (!lottery.prizes[i].prize) continue;
        LotteryWinnerPrizeDto prize = *lottery.prizes[i].prize;
        std::shared_ptr<User> user;
        // The winner's own prize record replaces the lottery's, so a winner without one isn't
        // shown as such.
        if (const LotteryWinnerItemDto* winner = FindWinnerForPrize(lottery, i); winner && winner->prize) {
            prize = *winner->prize;
            user = std::make_shared<User>();
            user->Id = winner->user->id;
            user->Username = winner->user->username;
            user->Avatar = winner->user->avatar;
        }
        prizes.append(QVariantMap{{u"name"_s, prize.name},
                                  {u"picture"_s, prize.assetBackground},
                                  {u"winner"_s, QVariant::fromValue(user)},
                                  {u"isWon"_s, user != nullptr}});
    }
    return {{u"title"_s, lottery.title},
            {u"ticketCount"_s, lottery.ticketsTotal},
            {u"startDate"_s, FormatDate(lottery.startDateTime)},
            {u"endDate"_s, FormatDate(lottery.endDateTime)},
            {u"gameIcon"_s, gameIcon},
            {u"prizes"_s, prizes}};
}

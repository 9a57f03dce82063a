#include "platform/Lotteries/Lotteries.h"

#include "platform/Pictures/Paths.h"
#include "platform/Server/Cycle.h"
#include "platform/Server/FixedChance.h"

#include <QCryptographicHash>
#include <QtEndian>

#include <array>
#include <cmath>

using namespace Qt::StringLiterals;

namespace platform {

static const DateTime Begin(2023, 12, 29, 20, 30, 0, DateTime::Kind::Utc); // a Saturday's midnight in Tehran
static const Cycle Weeks{Begin, TimeSpan(7 * TimeSpan::TicksPerDay)};
static const Cycle Months{Begin, TimeSpan(28 * TimeSpan::TicksPerDay)};
static constexpr int FirstWeekly = 10000, FirstMonthly = 20000, PastWeeks = 3, PastMonths = 2,
                     ListedPlayers = 50;

namespace {
struct Prize {
    int ticketRequired;
    const char* art;
    QString name;
    Unit unit;
    qint64 amount;
};
} // namespace

static const QList<Prize>& lotteryPrizes() {
    static const QList<Prize> list = {
        {2000, "packs/coins-4", u"۵۰٬۰۰۰ سکه"_s, Unit::Coin, 50'000},
        {5000, "packs/gems-4", u"۱٬۰۰۰ الماس"_s, Unit::Gem, 1000},
        {9000, "packs/coins-5", u"۱۰۰٬۰۰۰ سکه"_s, Unit::Coin, 100'000},
        {12000, "packs/gems-5", u"۲٬۵۰۰ الماس"_s, Unit::Gem, 2500},
        {13000, "packs/coins-6", u"۲۵۰٬۰۰۰ سکه"_s, Unit::Coin, 250'000},
    };
    return list;
}

//! One lottery: everything of it but its winners follows from its id.
struct Lotteries::Event {
    int id = 0;
    QString title;
    QList<int> games;
    DateTime start;
    DateTime end;
};

Lotteries::Lotteries(Server& server, Accounts& accounts, Wallet& wallet)
    : m_server(server), m_accounts(accounts), m_wallet(wallet) {
    server.store.keep(u"lotteries"_s, m_state);
    if (m_state.secret.isEmpty()) {
        std::array<quint32, 8> secret;
        server.random.fillRange(secret.data(), secret.size());
        m_state.secret = QString::fromLatin1(
            QByteArray::fromRawData(reinterpret_cast<const char*>(secret.data()), sizeof secret).toHex());
        m_state.secretSince = server.clock.now();
        server.store.touch();
    }
    wallet.onReading([this](int user) { payWinner(user); });
    wallet.onGift([this](int user, Unit unit, qint64 amount) {
        if (unit == Unit::Ticket) credit(user, monthlyCupAt(m_server.clock.now()), amount);
    });
    const QString lottery = u"/api/v2/lottery"_s;
    server.routes.get(lottery, this, &Lotteries::getAll, Access::Anyone);
    server.routes.get(lottery + u"/detailed"_s, this, &Lotteries::getAll);
    server.routes.get(lottery + u"/history"_s, this, &Lotteries::getHistory);
    server.routes.get(lottery + u"/winners"_s, this, &Lotteries::getWinners);
    server.routes.get(lottery + u"/{id}"_s, this, &Lotteries::getOne);
    server.routes.get(lottery + u"/{id}/tickets"_s, this, &Lotteries::getTickets);
    server.routes.get(lottery + u"/{id}/leaderboard"_s, this, &Lotteries::getLeaderboard);
}

bool Lotteries::exists(int id) const {
    const DateTime now = m_server.clock.now();
    return id >= FirstMonthly ? id - FirstMonthly <= Months.indexAt(now) + 1
                              : id >= FirstWeekly && id - FirstWeekly <= Weeks.indexAt(now) + 1;
}

Lotteries::Event Lotteries::event(int id) const {
    if (!exists(id)) throw Refusal{404, 0, u"لاتاری پیدا نشد."_s};
    const bool isWeekly = id < FirstMonthly;
    const int number = id - (isWeekly ? FirstWeekly : FirstMonthly);
    const Cycle& cycle = isWeekly ? Weeks : Months;
    static const QList<int> weeklyGames = {7, 9, 25, 5};
    static const QStringList weeklyTitles = {u"جام تخته نرد"_s, u"جام حکم"_s, u"جام اونو"_s, u"جام منچ"_s};
    return {.id = id,
            .title = isWeekly ? weeklyTitles[number % 4] : u"جام بزرگ ماه"_s,
            .games = isWeekly ? QList<int>{weeklyGames[number % 4]} : QList<int>{7, 9, 1, 3, 5, 25},
            .start = cycle.startOf(number),
            .end = cycle.startOf(number + 1)};
}

int Lotteries::monthlyCupAt(DateTime time) { return FirstMonthly + int(Months.indexAt(time)); }

QList<int> Lotteries::currentIds() const {
    const DateTime now = m_server.clock.now();
    const int week = FirstWeekly + int(Weeks.indexAt(now));
    return {week, monthlyCupAt(now), week + 1};
}

QList<int> Lotteries::runningFor(int gameId) const {
    QList<int> ids = currentIds();
    ids.removeIf([&](int id) {
        const Event event = this->event(id);
        return event.start > m_server.clock.now() || !event.games.contains(gameId);
    });
    return ids;
}

void Lotteries::addTickets(int user, int gameId, qint64 amount) {
    for (const int id : runningFor(gameId))
        credit(user, id, amount);
}

void Lotteries::credit(int user, int lotteryId, qint64 amount) {
    const auto mine = std::find_if(m_state.tickets.begin(), m_state.tickets.end(), [&](const auto& tickets) {
        return tickets.userId == user && tickets.lotteryId == lotteryId;
    });
    if (mine == m_state.tickets.end())
        m_state.tickets.append({.userId = user, .lotteryId = lotteryId, .amount = amount});
    else
        mine->amount += amount;
}

qint64 Lotteries::ticketsOf(int user, const Event& event) const {
    if (user >= Accounts::FirstPerson) {
        for (const LotteryTickets& tickets : m_state.tickets)
            if (tickets.userId == user && tickets.lotteryId == event.id) return tickets.amount;
        return 0;
    }
    if (Accounts::isBot(user)) return 0;
    const double passed = std::clamp(
        (m_server.clock.now() - event.start).totalDays() / (event.end - event.start).totalDays(), 0.0, 1.0);
    return qint64(std::pow(fixedChance(quint64(user) << 32 | quint64(event.id)), 4) * 220 * passed);
}

QList<std::pair<int, qint64>> Lotteries::standings(const Event& event) const {
    QHash<int, qint64> won; // looking each user up among all tickets would take seconds
    for (const LotteryTickets& tickets : m_state.tickets)
        if (tickets.lotteryId == event.id) won[tickets.userId] = tickets.amount;
    QList<std::pair<int, qint64>> list;
    for (const Account& account : m_accounts.all())
        if (const qint64 tickets =
                account.id >= Accounts::FirstPerson ? won.value(account.id) : ticketsOf(account.id, event))
            list.append({account.id, tickets});
    std::stable_sort(list.begin(), list.end(), [](auto a, auto b) { return a.second > b.second; });
    return list;
}

static qint64 sum(const QList<std::pair<int, qint64>>& standings) {
    qint64 total = 0;
    for (const auto& [user, tickets] : standings)
        total += tickets;
    return total;
}

qint64 Lotteries::draw(int prize, const Event& event, qint64 tickets) const {
    if (event.end <= m_state.secretSince)
        return qint64(fixedChance(quint64(event.id) << 32 | quint64(prize + 1)) * double(tickets));
    const QString lot = u"%1 %2 %3"_s.arg(event.id).arg(prize).arg(m_state.secret);
    const QByteArray hash = QCryptographicHash::hash(lot.toLatin1(), QCryptographicHash::Sha256);
    return qint64(qFromBigEndian<quint64>(hash.constData()) % quint64(tickets));
}

int Lotteries::winnerOf(int prize, const Event& event, const QList<std::pair<int, qint64>>& standings) const {
    const qint64 total = sum(standings);
    if (total < lotteryPrizes()[prize].ticketRequired) return 0;
    // Every ticket has the same chance
    qint64 ticket = draw(prize, event, total);
    for (const auto& [user, tickets] : standings)
        if ((ticket -= tickets) < 0) return user;
    return 0;
}

void Lotteries::payWinner(int user) {
    for (LotteryTickets& tickets : m_state.tickets) {
        if (tickets.userId != user || tickets.isPaid || !exists(tickets.lotteryId)) continue;
        const Event event = this->event(tickets.lotteryId);
        if (event.end > m_server.clock.now()) continue;
        tickets.isPaid = true;
        const auto standings = this->standings(event);
        for (int prize = std::exchange(tickets.isDrawn, true) ? 1 : 0; prize < lotteryPrizes().size();
             ++prize)
            if (winnerOf(prize, event, standings) == user)
                m_wallet.add(user, lotteryPrizes()[prize].unit, lotteryPrizes()[prize].amount,
                             u"lottery %1"_s.arg(event.id));
    }
}

static QString picture(const char* art) { return picturePath(QLatin1String(art)); }

LotteryModel Lotteries::model(int id, int user) const {
    const Event event = this->event(id);
    LotteryModel lottery{.id = id, .title = event.title};
    lottery.description =
        u"با هر برد در «بازی برای بلیت» یک بلیت بگیر و جایزه‌ها را باز کن."_s;
    for (const int game : event.games)
        lottery.gameIds.append(QString::number(game));
    if (event.games.size() == 1) lottery.gameId = event.games.first();
    lottery.startDateTime = event.start;
    lottery.endDateTime = event.end;
    lottery.minTicketToJoin = 1;
    lottery.maxTicket = lotteryPrizes().last().ticketRequired;
    lottery.mainImage = lottery.popupImage = picture("parts/chest");
    lottery.status = event.start <= m_server.clock.now() ? 1 : 0;
    lottery.createDateTime = event.start.addDays(-7);
    lottery.ticketsTotal = int(sum(standings(event)));
    lottery.ticketsUser = user ? int(ticketsOf(user, event)) : 0;
    lottery.enableOnlineBtn = true;
    for (const Prize& prize : lotteryPrizes()) {
        PrizeModel model{.id = int(&prize - lotteryPrizes().data()) + 1, .name = prize.name};
        model.assetBannerMain = model.assetBackground = model.assetIcon = picture(prize.art);
        model.assetBannerAnimation = picture("currency/ticket");
        lottery.prizes.append({.prize = model,
                               .ticketRequired = prize.ticketRequired,
                               .isUnlock = lottery.ticketsTotal >= prize.ticketRequired});
    }
    return lottery;
}

QList<LotteryModel> Lotteries::getAll(const Call& call) const {
    QList<LotteryModel> list;
    for (const int id : currentIds())
        list.append(model(id, call.user));
    return list;
}

LotteryModel Lotteries::getOne(const Call& call) const { return model(call.id<int>(), call.user); }
QList<LotteryModel> Lotteries::getTickets(const Call& call) const {
    return {model(call.id<int>(), call.user)};
}

LotteryLeaderboardResponse Lotteries::getLeaderboard(const Call& call) const {
    const Event event = this->event(call.id<int>());
    LotteryLeaderboardResponse board{.LotteryId = event.id, .GeneratedAt = m_server.clock.now()};
    board.Top = List<LotteryLeaderboardEntry>::emptyList();
    board.Me = LotteryLeaderboardMe{.TicketAmount = ticketsOf(call.user, event)};
    int rank = 0;
    for (const auto& [id, tickets] : standings(event)) {
        ++rank;
        if (id == call.user) board.Me->Rank = rank;
        if (rank > ListedPlayers) continue;
        const User& user = m_accounts.get(id).user;
        board.Top.append(
            {.Rank = rank,
             .TicketAmount = tickets,
             .User = LotteryLeaderboardUser{
                 .Id = id, .Name = user.Name, .Username = user.Username, .Avatar = user.Avatar}});
    }
    return board;
}

QList<LotteryHistoryDto> Lotteries::getHistory(const Call& call) const {
    QList<LotteryHistoryDto> list;
    const int thisWeek = currentIds().first(), thisMonth = currentIds()[1];
    QList<int> ids;
    for (int id = std::max(FirstWeekly, thisWeek - PastWeeks); id < thisWeek; ++id)
        ids.append(id);
    for (int id = std::max(FirstMonthly, thisMonth - PastMonths); id < thisMonth; ++id)
        ids.append(id);
    std::stable_sort(ids.begin(), ids.end(), [this](int a, int b) { return event(a).end > event(b).end; });
    for (const int id : std::as_const(ids)) {
        const Event event = this->event(id);
        const LotteryModel lottery = model(id, call.user);
        LotteryHistoryDto past{.id = id, .title = lottery.title, .description = lottery.description};
        past.gameIds = lottery.gameIds;
        past.gameId = lottery.gameId.value_or(0);
        past.startDateTime = ServerClock::text(event.start);
        past.endDateTime = ServerClock::text(event.end);
        past.createDateTime = ServerClock::text(*lottery.createDateTime);
        past.minTicketToJoin = *lottery.minTicketToJoin;
        past.maxTicket = *lottery.maxTicket;
        past.mainImage = lottery.mainImage;
        past.totalTickets = past.ticketsTotal = lottery.ticketsTotal;
        past.ticketsUser = lottery.ticketsUser;
        past.winners = List<LotteryWinnerItemDto>::emptyList();

        const auto standings = this->standings(event);
        // The main prize first
        for (auto prizeItem = lottery.prizes.rbegin(); prizeItem != lottery.prizes.rend(); ++prizeItem) {
            const LotteryPrizeItemModel& item = *prizeItem;
            const LotteryWinnerPrizeDto prize{.id = item.prize->id,
                                              .name = item.prize->name,
                                              .assetBannerMain = item.prize->assetBannerMain,
                                              .assetBannerAnimation = item.prize->assetBannerAnimation,
                                              .assetBackground = item.prize->assetBackground,
                                              .assetIcon = item.prize->assetIcon};
            past.prizes.append(
                {.prize = prize, .ticketRequired = item.ticketRequired, .isUnlock = item.isUnlock});
            const int winner = winnerOf(prize.id - 1, event, standings);
            if (!winner) continue;
            const User& user = m_accounts.get(winner).user;
            past.winners.append({.user = LotteryWinnerUserDto{.id = winner,
                                                              .username = user.Username,
                                                              .name = user.Name,
                                                              .gender = user.Gender,
                                                              .avatar = user.Avatar},
                                 .prize = prize});
        }
        list.append(past);
    }
    return list;
}

QList<LotteryWinnerItemDto> Lotteries::getWinners(const Call& call) const {
    QList<LotteryWinnerItemDto> winners;
    for (const LotteryHistoryDto& past : getHistory(call))
        winners += past.winners;
    return winners;
}

} // namespace platform

/*
 * Keeps a purse of balances for each user and a log of the latest changes. Reading goes through
 * prepare(), which lets the registered callbacks bring the user up to date first; changes from
 * add() and spend() meet in change(), which books, logs and then tells the listeners. Purses are
 * created on first use and stay ordered by user, as the row lookup expects.
 */
#include "platform/Economy/Wallet.h"

#include "platform/Server/Rows.h"

#include <QScopedValueRollback>

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int KeptTransactions = 5000;

const QList<MainUnit>& Wallet::units() {
    static const QList<MainUnit> list = {
        {.Id = quint8(Unit::Coin),
         .Name = u"سکه"_s,
         .Description = u"برای ورود به بازی‌ها"_s,
         .InitialAmount = 12400},
        {.Id = quint8(Unit::Gem),
         .Name = u"الماس"_s,
         .Description = u"برای خرید استیکر و تصویر"_s,
         .InitialAmount = 860},
        {.Id = quint8(Unit::Ticket),
         .Name = u"بلیت"_s,
         .Description = u"برای لاتاری‌ها"_s,
         .InitialAmount = 0},
        {.Id = quint8(Unit::Rank), .Name = u"رتبه"_s, .InitialAmount = 0},
        {.Id = quint8(Unit::Level), .Name = u"سطح"_s, .InitialAmount = 1},
        {.Id = quint8(Unit::SpinnerTicket),
         .Name = u"بلیت گردونه"_s,
         .Description = u"هر بلیت، یک بار چرخاندن"_s,
         .InitialAmount = 2},
        {.Id = quint8(Unit::WatchedVideo), .Name = u"ویدیوی دیده‌شده"_s, .InitialAmount = 0},
        {.Id = quint8(Unit::InviteScore), .Name = u"امتیاز دعوت"_s, .InitialAmount = 0},
        {.Id = quint8(Unit::Score), .Name = u"امتیاز"_s, .InitialAmount = 0},
    };
    return list;
}

Wallet::Wallet(Server& server) : m_server(server) {
    server.store.keep(u"wallet"_s, m_state);
    // Ordering and filling come before the routes, so that requests find purses which have a place
    // for each unit.
    orderRows(m_state.purses);
    for (Purse& purse : m_state.purses)
        fill(purse);
    server.routes.get(u"/api/v2/market/me/wallet"_s, this, &Wallet::getWallet);
    server.routes.post(u"/api/Market/GetMainUnit"_s, this, &Wallet::getUnits);
}

//! Adds the units that the purse lacks: all to a new one, and those that came later to a stored one. Somebody
//! may have edited that, too.
void Wallet::fill(Purse& purse) {
    for (qint64& amount : purse.amounts)
        amount = std::max<qint64>(0, amount);
    if (purse.amounts.isEmpty()) purse.amounts.append(0);
    // Place n takes the initial amount of units()[n - 1], so units() must keep the order of the
    // enum. A purse that ends at place 5 has size 6 and next gets units()[5], the 2 spinner
    // tickets.
    while (purse.amounts.size() <= units().size())
        purse.amounts.append(*units()[purse.amounts.size() - 1].InitialAmount);
}

// The reference points into the list, so it may dangle once a purse is inserted for another user.
Purse& Wallet::purse(int user) {
    if (Purse* known = findRow(m_state.purses, user)) return *known;
    Purse fresh{.id = user};
    fill(fresh);
    return *m_state.purses.insert(placeFor(m_state.purses, user), fresh);
}

void Wallet::prepare(int user) {
    // A callback may itself read or spend, which leads back here; the flag ends that recursion,
    // for other users too. The guard resets it even when a callback throws.
    if (m_isPreparing) return;
    const QScopedValueRollback guard(m_isPreparing, true);
    for (const auto& update : m_reading)
        update(user);
}

qint64 Wallet::amount(int user, Unit unit) {
    prepare(user);
    return purse(user).amounts[int(unit)];
}

// Does not check the balance; spend() has to do so before it passes a negative amount.
void Wallet::change(int user, Unit unit, qint64 amount, const QString& reason) {
    purse(user).amounts[int(unit)] += amount;
    m_state.transactions.append({.id = ++m_state.lastTransactionId,
                                 .userId = user,
                                 .unit = quint8(unit),
                                 .amount = amount,
                                 .reason = reason,
                                 .time = m_server.clock.now()});
    // One row in, at most one out. Ids come from their own counter because the size stops growing
    // at 5000.
    if (m_state.transactions.size() > KeptTransactions) m_state.transactions.removeFirst();
    for (const auto& tell : m_changed)
        tell(user);
}

void Wallet::add(int user, Unit unit, qint64 amount, const QString& reason) {
    if (amount > 0) change(user, unit, amount, reason);
}

void Wallet::give(int user, Unit unit, qint64 amount, const QString& reason) {
    add(user, unit, amount, reason);
    m_gift(user, unit, amount);
}

bool Wallet::spend(int user, Unit unit, qint64 amount, const QString& reason) {
    // A negative amount must be refused, since negating it below would credit the user. Spending
    // the exact balance works and leaves 0; spending 0 succeeds without a log entry.
    if (amount < 0 || this->amount(user, unit) < amount) return false;
    if (amount > 0) change(user, unit, -amount, reason);
    return true;
}

List<UserMainUnit> Wallet::rows(int user) {
    // Runs before the purse is fetched, because a callback may insert purses and move the list.
    prepare(user);
    List<UserMainUnit> rows;
    const Purse& mine = purse(user);
    for (const MainUnit& unit : units())
        rows.append({.Id = qint64(user) * 100 + unit.Id,
                     .IdUser = user,
                     .IdMainUnit = unit.Id,
                     .Amount = mine.amounts[unit.Id]});
    return rows;
}

} // namespace platform

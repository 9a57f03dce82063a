#include "platform/Rewards/Spinner.h"

#include "platform/Server/Cycle.h"

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int SpinnerId = 1, MaxTickets = 3, SecondsToTicket = 4 * 3600;
static const Cycle Tickets{DateTime(2024, 1, 1, 0, 0, 0, DateTime::Kind::Utc),
                           TimeSpan::fromSeconds(SecondsToTicket)};

static const QList<LuckySpinnerDetail>& wheel() {
    static const QList<LuckySpinnerDetail> list = [] {
        struct Slot {
            double chance;
            Unit unit;
            qint64 value;
        };
        QList<LuckySpinnerDetail> all;
        for (const Slot& slot :
             {Slot{0.24, Unit::Coin, 200}, Slot{0.1, Unit::Gem, 5}, Slot{0.2, Unit::Coin, 500},
              Slot{0.06, Unit::Ticket, 1}, Slot{0.18, Unit::Coin, 1000}, Slot{0.04, Unit::Gem, 20},
              Slot{0.17, Unit::Coin, 300}, Slot{0.01, Unit::Coin, 10000}}) {
            const int number = int(all.size()) + 1;
            all.append({.Id = number,
                        .LuckySpinnerId = SpinnerId,
                        .Priority = quint8(number),
                        .Chance = slot.chance,
                        .MainUnitId = int(slot.unit),
                        .Value = slot.value});
        }
        return all;
    }();
    return list;
}

Spinner::Spinner(Server& server, Wallet& wallet) : m_server(server), m_wallet(wallet) {
    server.store.keep(u"spinner"_s, m_state);
    wallet.onReading([this](int user) { grantTickets(user); });
    server.routes.get(u"/api/v2/spinner/config"_s, this, &Spinner::getConfig, Access::Anyone);
    server.routes.post(u"/api/v2/spinner/claim"_s, this, &Spinner::claim);
    server.routes.post(u"/api/Market/getLuckySpinner"_s, this, &Spinner::getSpinners);
    server.routes.post(u"/api/Market/getLuckySpinnerDetail"_s, this, &Spinner::getDetails);
}

void Spinner::grantTickets(int user) {
    const qint64 ticket = Tickets.indexAt(m_server.clock.now());
    const auto grant = std::find_if(m_state.grants.begin(), m_state.grants.end(),
                                    [&](const SpinnerGrant& grant) { return grant.userId == user; });
    if (grant == m_state.grants.end()) {
        m_state.grants.append({.userId = user, .lastTicket = ticket});
        return;
    }
    const qint64 due = ticket - std::exchange(grant->lastTicket, ticket);
    const qint64 room = MaxTickets - m_wallet.amount(user, Unit::SpinnerTicket);
    m_wallet.add(user, Unit::SpinnerTicket, std::min(due, room), u"spinner ticket"_s);
}

SpinnerConfig Spinner::getConfig(const Call&) const {
    SpinnerConfig config;
    config.Spinners = {{.Id = SpinnerId,
                        .InitialValue = 2,
                        .MaxValue = MaxTickets,
                        .TimeToAdd = SecondsToTicket,
                        .StartDateTime = Tickets.start,
                        .EndDateTime = m_server.clock.now().dayStart().addDays(365)}};
    config.Details = wheel();
    return config;
}

UserLuckySpinner Spinner::claim(const Call& call, const SpinnerClaimV2Request& body) {
    if (body.luckySpinnerId != SpinnerId) throw Refusal{404, 0, u"گردونه پیدا نشد."_s};
    if (!m_wallet.spend(call.user, Unit::SpinnerTicket, 1, u"spin"_s))
        throw Refusal{409, 0, u"بلیت گردونه نداری."_s};
    // The server alone picks the slot, whatever the request names
    double left = m_server.random.generateDouble();
    const LuckySpinnerDetail* prize = &wheel().last();
    for (const LuckySpinnerDetail& slot : wheel()) {
        left -= *slot.Chance;
        if (left >= 0) continue;
        prize = &slot;
        break;
    }
    m_wallet.give(call.user, Unit(*prize->MainUnitId), *prize->Value, u"spinner prize"_s);
    return {.Id = ++m_lastSpinId,
            .UserId = call.user,
            .LuckySpinnerId = SpinnerId,
            .LuckySpinnerDetailsId = prize->Id,
            .DateTime = m_server.clock.now()};
}

} // namespace platform

#include "platform/Rewards/SocialRewards.h"

#include "platform/Pictures/Paths.h"

using namespace Qt::StringLiterals;

namespace platform {

using namespace Velk::Model::SocialMediaReward;

static const QList<SocialMediaRewardItem>& tasks() {
    const auto task = [](int id, const QString& name, const QString& icon, const QString& page, Unit unit,
                         int amount) {
        return SocialMediaRewardItem{.id = id,
                                     .name = name,
                                     .icon = picturePath(icon),
                                     .link = u"https://velk.example/"_s + page,
                                     .mainUnitId = quint8(unit),
                                     .rewardAmount = amount,
                                     .order = id};
    };
    static const QList<SocialMediaRewardItem> list = {
        task(1, u"کانال خبرها را دنبال کن"_s, u"channels/news"_s, u"news"_s, Unit::Coin, 1000),
        task(2, u"صفحه‌ی عکس‌ها را ببین"_s, u"channels/photos"_s, u"photos"_s, Unit::Coin,
             800),
        task(3, u"ویدیوهای آموزشی را ببین"_s, u"channels/videos"_s, u"videos"_s, Unit::Gem, 20),
        task(4, u"به وب‌سایت ما سر بزن"_s, u"channels/site"_s, u""_s, Unit::Ticket, 2),
    };
    return list;
}

SocialRewards::SocialRewards(Server& server, Wallet& wallet) : m_server(server), m_wallet(wallet) {
    server.store.keep(u"socialRewards"_s, m_state);
    server.routes.get(u"/api/v2/social-media-rewards"_s, this, &SocialRewards::getTasks);
    server.routes.post(u"/api/v2/social-media-rewards/{id}/claim"_s, this, &SocialRewards::claim);
}

QList<SocialMediaRewardItem> SocialRewards::getTasks(const Call& call) const {
    QList<SocialMediaRewardItem> list = tasks();
    for (const SocialClaim& claim : m_state.claims) {
        if (claim.userId != call.user) continue;
        for (SocialMediaRewardItem& task : list) {
            if (task.id != claim.taskId) continue;
            task.claimed = true;
            task.claimedDate = ServerClock::text(claim.time);
        }
    }
    return list;
}

QList<SocialMediaRewardItem> SocialRewards::claim(const Call& call) {
    const QList<SocialMediaRewardItem> list = getTasks(call);
    const auto task =
        std::find_if(list.begin(), list.end(), [&](const auto& task) { return task.id == call.id(); });
    if (task == list.end())
        throw Refusal{404, SocialMediaRewardErrorCodes::NotFoundOrDisabled,
                      u"این مورد دیگر در دسترس نیست."_s};
    if (task->claimed)
        throw Refusal{409, SocialMediaRewardErrorCodes::AlreadyClaimed, u"این جایزه قبلاً دریافت شده است."_s};
    m_state.claims.append({.userId = call.user, .taskId = task->id, .time = m_server.clock.now()});
    m_wallet.give(call.user, Unit(task->mainUnitId), task->rewardAmount, u"visit %1"_s.arg(task->id));
    return getTasks(call);
}

} // namespace platform

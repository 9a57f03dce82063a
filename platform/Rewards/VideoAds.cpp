#include "platform/Rewards/VideoAds.h"

#include "platform/Server/Cycle.h"

using namespace Qt::StringLiterals;

namespace platform {

static constexpr int VideoAdId = 1;
//! Days begin at midnight in Tehran.
static const Cycle Days{DateTime(2023, 12, 31, 20, 30, 0, DateTime::Kind::Utc),
                        TimeSpan(TimeSpan::TicksPerDay)};

static const QList<VideoAdsDetail>& videoPrizes() {
    static const QList<VideoAdsDetail> list = [] {
        QList<VideoAdsDetail> all;
        for (const auto& [unit, value] : {std::pair(Unit::Coin, 200),
                                          {Unit::Coin, 300},
                                          {Unit::Gem, 5},
                                          {Unit::Coin, 500},
                                          {Unit::Ticket, 1}}) {
            const int number = int(all.size()) + 1;
            all.append({.Id = number,
                        .VideoAdsId = VideoAdId,
                        .Priority = quint8(number),
                        .MainUnitId = quint8(unit),
                        .Value = value});
        }
        return all;
    }();
    return list;
}

VideoAds::VideoAds(Server& server, Wallet& wallet) : m_server(server), m_wallet(wallet) {
    server.store.keep(u"videoAds"_s, m_state);
    wallet.onReading([this](int user) { beginDay(user); });
    server.routes.get(u"/api/v2/video-ad/config"_s, this, &VideoAds::getConfig, Access::Anyone);
    server.routes.post(u"/api/v2/video-ad/claim"_s, this, &VideoAds::claim);
    server.routes.post(u"/api/Market/getVideoAd"_s, this, &VideoAds::getAds);
    server.routes.post(u"/api/Market/getVideoAdsDetail"_s, this, &VideoAds::getDetails);
}

void VideoAds::beginDay(int user) {
    const qint64 today = Days.indexAt(m_server.clock.now());
    const auto day = std::find_if(m_state.days.begin(), m_state.days.end(),
                                  [&](const VideoDay& day) { return day.userId == user; });
    if (day == m_state.days.end()) {
        m_state.days.append({.userId = user, .day = today});
    } else if (std::exchange(day->day, today) != today) {
        const qint64 watched = m_wallet.amount(user, Unit::WatchedVideo);
        (void)m_wallet.spend(user, Unit::WatchedVideo, watched, u"new day"_s);
    }
}

VideoAdConfigResponse VideoAds::getConfig(const Call&) const {
    VideoAdConfigResponse config;
    config.VideoAds = {{.Id = VideoAdId,
                        .TimeToReset = int(Days.length.totalSeconds()),
                        .StartTime = Days.start,
                        .EndTime = m_server.clock.now().dayStart().addDays(365)}};
    config.Details = videoPrizes();
    return config;
}

UserVideoAd VideoAds::claim(const Call& call, const VideoAdClaimV2Request& body) {
    const qint64 watched = m_wallet.amount(call.user, Unit::WatchedVideo);
    if (watched >= videoPrizes().size())
        throw Refusal{409, 0, u"جایزه‌های امروز را گرفته‌ای."_s};
    const VideoAdsDetail& prize = videoPrizes()[watched];
    if (body.videoAdsId != VideoAdId || body.videoAdsDetailsId != prize.Id)
        throw Refusal{409, 0, u"این جایزه هنوز باز نشده است."_s};
    m_wallet.add(call.user, Unit::WatchedVideo, 1, u"video"_s);
    m_wallet.give(call.user, Unit(*prize.MainUnitId), *prize.Value, u"video prize"_s);
    return {.Id = ++m_lastClaimId,
            .UserId = call.user,
            .VideoAdsId = VideoAdId,
            .VideoAdsDetailsId = prize.Id,
            .DateTime = m_server.clock.now()};
}

} // namespace platform

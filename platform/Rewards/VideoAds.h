#pragma once

#include "Core/Records/Api/Market.h"
#include "platform/Economy/Wallet.h"

namespace platform {

struct VideoDay {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(qint64, day) = 0; //!< the day that the count of watched videos belongs to
};

struct VideoAdsState {
    Q_GADGET
    FIELD(QList<VideoDay>, days);
};

//! Prizes for watching videos, one after the other, anew each day.
class VideoAds {
public:
    VideoAds(Server& server, Wallet& wallet);

private:
    void beginDay(int user);
    VideoAdConfigResponse getConfig(const Call& call) const;
    List<VideoAd> getAds(const Call& call) const { return getConfig(call).VideoAds; }
    List<VideoAdsDetail> getDetails(const Call& call) const { return getConfig(call).Details; }
    UserVideoAd claim(const Call& call, const VideoAdClaimV2Request& body);

    Server& m_server;
    Wallet& m_wallet;
    VideoAdsState m_state;
    qint64 m_lastClaimId = 0;
};

} // namespace platform

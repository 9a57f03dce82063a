#pragma once

#include "Core/Records/Field.h"
#include "Core/Records/Model/HttpUrl.h"

//! Rewards for visiting the platform's pages elsewhere.
namespace Velk::Model::SocialMediaReward {

namespace SocialMediaRewardMainUnits {
inline constexpr quint8 Coin = 1;
inline constexpr quint8 Gem = 2;
inline constexpr quint8 Ticket = 3;
inline constexpr quint8 Rank = 4;
inline constexpr quint8 Level = 5;
inline constexpr quint8 LuckySpinner = 6;
inline constexpr quint8 VideoAd = 7;
inline constexpr quint8 InviteScore = 8;
inline constexpr quint8 Score = 9;
} // namespace SocialMediaRewardMainUnits

namespace SocialMediaRewardErrorCodes {
inline constexpr int AlreadyClaimed = 2301;
inline constexpr int NotFoundOrDisabled = 2302;
inline constexpr int InvalidConfig = 2303;
} // namespace SocialMediaRewardErrorCodes

namespace SocialMediaRewardLink {
using Velk::Model::IsHttpUrl;
}

namespace SocialMediaRewardIcon {
inline bool IsRemoteUrl(const QString& icon) { return IsHttpUrl(icon); }
} // namespace SocialMediaRewardIcon

struct SocialMediaRewardItem {
    Q_GADGET
    FIELD(int, id) = 0;
    FIELD(QString, name);
    FIELD(QString, icon);          //!< name of a built-in icon, or an address
    FIELD(QString, link);          //!< page to visit
    FIELD(quint8, mainUnitId) = 0; //!< SocialMediaRewardMainUnits
    FIELD(int, rewardAmount) = 0;
    FIELD(int, order) = 0;
    FIELD(bool, claimed) = false;
    FIELD(QString, claimedDate);

    Q_PROPERTY(bool CanClaim READ CanClaim)
    Q_PROPERTY(bool HasValidLink READ HasValidLink)
    Q_PROPERTY(bool IsRemoteIcon READ IsRemoteIcon)
    bool CanClaim() const { return !claimed; }
    bool HasValidLink() const { return IsHttpUrl(link); }
    bool IsRemoteIcon() const { return SocialMediaRewardIcon::IsRemoteUrl(icon); }
};

namespace SocialMediaRewardSort {
//! Unclaimed rewards first, then the order of the server. Negative, 0 or positive, as `a` comes before or
//! after `b`.
int Compare(const SocialMediaRewardItem& a, const SocialMediaRewardItem& b);
void Apply(QList<SocialMediaRewardItem>& items);
} // namespace SocialMediaRewardSort

} // namespace Velk::Model::SocialMediaReward

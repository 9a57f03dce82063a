#pragma once

#include "Core/Records/Field.h"

#include <algorithm>

namespace Velk::Model::CoinMining {

namespace CoinMiningMainUnits {
inline constexpr quint8 Coin = 1;
}

namespace CoinMiningErrorCodes {
inline constexpr int NothingToClaim = 1701;
inline constexpr int ConfigMissing = 1702;
inline constexpr int InvalidParams = 1703;
inline constexpr int BadRequest = 1400;
} // namespace CoinMiningErrorCodes

//! A mine that fills with coins over time.
struct CoinMiningState {
    Q_GADGET
    FIELD(int, cap) = 0; //!< coins in a full mine
    FIELD(int, rateCoinsPerHour) = 0;
    FIELD(int, effectiveRateCoinsPerHour) = 0; //!< with a boost
    FIELD(int, boostExtraRate) = 0;
    FIELD(QString, boostStartedAt);
    FIELD(QString, boostExpiresAt);
    FIELD(qint64, currentCoins) = 0;
    FIELD(bool, canClaim) = false;
    FIELD(bool, isFull) = false;
    FIELD(QString, lastClaimAt);
    FIELD(int, secondsToNextCoin) = 0;
    FIELD(int, secondsToFull) = 0;
    FIELD(QString, serverUtcNow);
    FIELD(std::optional<qint64>, claimedAmount); //!< in the reply to a claim

    Q_PROPERTY(bool HasClaimedAmount READ HasClaimedAmount)
    Q_PROPERTY(bool HasBoostWindow READ HasBoostWindow)
    Q_PROPERTY(float FillRatio READ FillRatio)
    bool HasClaimedAmount() const { return claimedAmount > 0; }
    bool HasBoostWindow() const { return !boostExpiresAt.isEmpty() && boostExtraRate > 0; }
    //! 0 for an empty mine to 1 for a full one.
    float FillRatio() const { return cap > 0 ? std::clamp(float(currentCoins) / float(cap), 0.0F, 1.0F) : 0; }
};

} // namespace Velk::Model::CoinMining

#pragma once

#include "Core/Records/Field.h"

//! Inviting others to the platform and what it earns.
namespace Velk::Model::Referral {

namespace InviteMainUnits {
inline constexpr quint8 Coin = 1;
}

namespace InviteLimits {
inline constexpr int ClaimablesPreviewCap = 100;
inline constexpr int MaxCodeLength = 32;
} // namespace InviteLimits

namespace InviteErrorCodes {
inline constexpr int UnknownCode = 2030;
inline constexpr int SelfReferral = 2031;
inline constexpr int AlreadyInvited = 2032;
inline constexpr int WindowExpired = 2033;
inline constexpr int AlreadyPlayed = 2034;
inline constexpr int InviterUnavailable = 2035;
} // namespace InviteErrorCodes

namespace InviteCode {
//! The code as servers know it: no blanks, upper case. Null when nothing is left or the code is too long.
QString Normalize(const QString& raw);
} // namespace InviteCode

//! What a user shares to invite others.
namespace ReferralShareCopy {
inline constexpr QStringView Subject = u"دعوت به بازی";
inline constexpr QStringView MessageTemplate = u"کد معرف من در بازی: {0}\nهمین حالا وارد شو و جایزه بگیر!";
QString FormatMessage(const QString& code);
} // namespace ReferralShareCopy

struct InviteLevelDto {
    Q_GADGET
    FIELD(int, level) = 0;
    FIELD(qint64, amount) = 0; //!< coins for an invite at this level
};

struct InviteMeDto {
    Q_GADGET
    FIELD(QString, referralCode); //!< the user's own code
    FIELD(int, confirmedCount) = 0;
    FIELD(int, pendingCount) = 0;
    FIELD(int, totalInvited) = 0;
    FIELD(qint64, totalCoinsEarned) = 0;
    FIELD(List<InviteLevelDto>, levels);

    //! The coins that an invite at this level earns; 0 for an unknown level.
    qint64 GetAmountForLevel(int level) const;
};

struct InviteUserDto {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(QString, username);
    FIELD(QString, name);
    FIELD(QString, avatar);
};

struct InvitePayoutItemDto {
    Q_GADGET
    FIELD(qint64, id) = 0;
    FIELD(int, level) = 0; //!< 1: the user invited them directly
    FIELD(qint64, amount) = 0;
    FIELD(std::optional<InviteUserDto>, user);
    FIELD(QString, claimableAt);
    FIELD(QString, claimedAt);

    Q_PROPERTY(bool IsDirectInvite READ IsDirectInvite)
    Q_PROPERTY(QString DisplayName READ DisplayName)
    Q_PROPERTY(QString DisplayUsername READ DisplayUsername)
    bool IsDirectInvite() const { return level == 1; }
    //! The name of the invited user, or their user name, or "".
    QString DisplayName() const;
    QString DisplayUsername() const;
};

struct InviteHistoryDto {
    Q_GADGET
    FIELD(qint64, claimableSum) = 0;
    FIELD(bool, claimableHasMore) = false;
    FIELD(List<InvitePayoutItemDto>, claimables);
    FIELD(List<InvitePayoutItemDto>, history);

    Q_PROPERTY(bool HasClaimable READ HasClaimable)
    bool HasClaimable() const { return claimableSum > 0; }
};

struct InviteClaimResultDto {
    Q_GADGET
    FIELD(qint64, claimedSum) = 0;
    FIELD(int, claimedCount) = 0;
};

struct InviteApplyRequest {
    Q_GADGET
    FIELD(QString, code);
};

struct EmptyRequestBody {
    Q_GADGET
};

} // namespace Velk::Model::Referral

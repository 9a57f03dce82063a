/*
 * Holds the values of spinner, video, invitation and daily calendar rewards as plain records
 * without behaviour of their own. Serializer matches JSON keys to the member names, so renaming a
 * member changes the text that is written and read. An optional member that holds nothing is left
 * out of the text unless nulls are asked for, while the plain numbers are written even at 0.
 */
#pragma once

#include "Core/Records/Field.h"

struct LuckySpinner {
    Q_GADGET
    FIELD(int, Id) = 0;
    // Reading checks the range: 255 fits, 256 or -1 throws JsonError.
    FIELD(std::optional<quint8>, InitialValue);
    FIELD(std::optional<quint8>, MaxValue);
    FIELD(std::optional<int>, TimeToAdd);
    FIELD(std::optional<DateTime>, StartDateTime);
    FIELD(std::optional<DateTime>, EndDateTime);
    FIELD(std::optional<DateTime>, LastUpdateDateTime);
};

//! A slot of the spinner.
struct LuckySpinnerDetail {
    Q_GADGET
    FIELD(std::optional<int>, Id);
    FIELD(std::optional<int>, LuckySpinnerId);
    FIELD(std::optional<quint8>, Priority);
    // A whole number is accepted too: 5 is read as 5.0 and written back as 5.0.
    FIELD(std::optional<double>, Chance);
    FIELD(std::optional<int>, MainUnitId);
    // 5.0 in the text is read as 5, but 5.5 is refused.
    FIELD(std::optional<qint64>, Value);
};

//! A spin, as reported to the server.
struct UserLuckySpinner {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(std::optional<int>, UserId);
    FIELD(std::optional<int>, LuckySpinnerId);
    FIELD(std::optional<int>, LuckySpinnerDetailsId);
    // The type needs its leading :: because the member bears the same name.
    FIELD(std::optional<::DateTime>, DateTime);
};

//! How often a video can be watched for a reward.
struct VideoAd {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(int, TimeToReset) = 0;
    FIELD(std::optional<DateTime>, StartTime);
    FIELD(std::optional<DateTime>, EndTime);
    FIELD(std::optional<DateTime>, LastUpdateDateTime);
};

//! A reward for watching a video.
struct VideoAdsDetail {
    Q_GADGET
    FIELD(std::optional<int>, Id);
    FIELD(std::optional<int>, VideoAdsId);
    FIELD(std::optional<quint8>, Priority);
    FIELD(std::optional<int>, MainUnitId);
    FIELD(std::optional<qint64>, Value);
};

//! The reward of a watched video, as reported to the server.
struct UserVideoAd {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(std::optional<int>, UserId);
    FIELD(std::optional<int>, VideoAdsId);
    FIELD(std::optional<int>, VideoAdsDetailsId);
    FIELD(std::optional<::DateTime>, DateTime);
};

//! A step of the rewards for inviting others.
struct UserInviteReward {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(std::optional<int>, InvitedCounter);
    FIELD(std::optional<int>, IdMainUnit);
    FIELD(std::optional<DateTime>, Date);
    FIELD(std::optional<int>, Amount);
};

struct UserInvite {
    Q_GADGET
    FIELD(qint64, Id) = 0;
    FIELD(std::optional<int>, IdUser);
    FIELD(std::optional<int>, InvitedIdUser);
    FIELD(std::optional<::DateTime>, DateTime);
    // A null string is left out of the text by default, an empty one is written as "".
    FIELD(QString, ReferalCode);
};

struct DailyCalendar {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(int, Day) = 0;
    FIELD(std::optional<int>, IdMainUnit);
    FIELD(std::optional<int>, Value);
    FIELD(std::optional<int>, ExtraValue);
};

struct UserDailyCalendar {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(int, UserId) = 0;
    FIELD(int, DayNumber) = 0;
    FIELD(std::optional<DateTime>, DayLogDateTime);
    // An empty text in the JSON is read as no value instead of being refused as a bad time.
    FIELD(std::optional<DateTime>, RecieveDateTime);
    // Nothing, false and true are three distinct states; the numbers 0 and 1 are refused.
    FIELD(std::optional<bool>, IsExtra);
};

#pragma once

#include "Core/Records/Field.h"

namespace Velk::Model::Friend {

enum class ReportReasonCode : quint8 {
    Spam = 1,
    HarassmentOrBullying = 2,
    HateSpeech = 3,
    SexualOrInappropriateContent = 4,
    ThreatsOrViolence = 5,
    ImpersonationOrFakeProfile = 6,
    CheatingOrUnfairPlay = 7,
    ScamOrFraud = 8,
    OffensiveProfile = 9,
    PrivacyViolation = 10,
    Other = 99,
};

//! What the report is about.
enum class ReportSourceType : quint8 {
    Profile = 1,
    PrivateConversation = 2,
    Message = 3,
    GameRoom = 4,
    MatchResult = 5,
    Other = 99,
};

namespace UserReportLimits {
inline constexpr int DescriptionMaxLength = 500;
inline constexpr int ReportsPerHour = 10;
inline constexpr int ReportsPerDay = 30;
} // namespace UserReportLimits

//! Some of these numbers mean something else in replies of the daily calendar.
namespace UserReportErrorCodes {
inline constexpr int ReportedUserNotFound = 1600;
inline constexpr int CannotReportSelf = 1601;
inline constexpr int InvalidReason = 1602;
inline constexpr int InvalidSource = 1603;
inline constexpr int DescriptionTooLong = 1604;
inline constexpr int Reserved = 1605;
inline constexpr int RateLimited = 1606;
inline constexpr int SourceNotAccessible = 1607;
inline constexpr int SourceAuthorizationFailed = 1608;
} // namespace UserReportErrorCodes

struct ReportReasonDto {
    Q_GADGET
    FIELD(quint8, code) = 0; //!< ReportReasonCode
    FIELD(QString, label);   //!< as shown
};

struct SubmitUserReportBody {
    Q_GADGET
    FIELD(int, reportedUserId) = 0;
    FIELD(quint8, reasonCode) = 0; //!< ReportReasonCode
    FIELD(quint8, sourceType) = 0; //!< ReportSourceType
    FIELD(QString, sourceId);      //!< id of the reported item
    FIELD(QString, description);
};

struct SubmitUserReportResult {
    Q_GADGET
    FIELD(bool, success) = false;
    FIELD(bool, wasDuplicate) = false;
};

} // namespace Velk::Model::Friend

#pragma once

#include "Core/Records/Field.h"

namespace Velk::Model::DailyCalendar {

namespace DailyCalendarStatuses {
inline constexpr QLatin1StringView Claimed("claimed");
inline constexpr QLatin1StringView CanClaim("can_claim");
inline constexpr QLatin1StringView CanNotClaim("can_not_claim");
} // namespace DailyCalendarStatuses

//! Servers still send the older codes; those mean something else in replies to reports of users.
namespace DailyCalendarErrorCodes {
inline constexpr int AlreadyClaimedToday = 2101;
inline constexpr int AlreadyClaimedTodayLegacy = 1601;
inline constexpr int CatalogEmpty = 2102;
inline constexpr int CatalogEmptyLegacy = 1602;
inline constexpr int BadRewardConfig = 2103;
inline constexpr int BadRewardConfigLegacy = 1603;
inline constexpr int MissingDayInCatalog = 2104;
inline constexpr int MissingDayInCatalogLegacy = 1604;
inline constexpr int BadRequest = 1400;

constexpr bool IsAlreadyClaimedToday(int id) {
    return id == AlreadyClaimedToday || id == AlreadyClaimedTodayLegacy;
}
//! The server's calendar is empty or wrongly set up.
constexpr bool IsFeatureUnavailable(int id) {
    return (id >= CatalogEmpty && id <= MissingDayInCatalog) ||
           (id >= CatalogEmptyLegacy && id <= MissingDayInCatalogLegacy);
}
} // namespace DailyCalendarErrorCodes

struct DailyCalendarDay {
    Q_GADGET
    FIELD(int, day) = 0;
    FIELD(std::optional<quint8>, mainUnitId);
    FIELD(std::optional<int>, value);
    FIELD(QString, status); //!< DailyCalendarStatuses
};

struct DailyCalendarClaimedReward {
    Q_GADGET
    FIELD(int, day) = 0;
    FIELD(quint8, mainUnitId) = 0;
    FIELD(int, value) = 0;
};

struct DailyCalendarState {
    Q_GADGET
    FIELD(int, currentDay) = 0;
    FIELD(bool, canClaimToday) = false;
    FIELD(QString, serverDate);
    FIELD(List<DailyCalendarDay>, days);
    FIELD(std::optional<DailyCalendarClaimedReward>, claimedReward); //!< in the reply to a claim
};

} // namespace Velk::Model::DailyCalendar

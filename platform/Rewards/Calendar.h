#pragma once

#include "Core/Records/Model/DailyCalendar.h"
#include "platform/Economy/Wallet.h"

namespace platform {

struct CalendarClaims {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, count) = 0;       //!< rewards taken so far
    FIELD(qint64, lastDay) = -1; //!< when the last one was
};

struct CalendarState {
    Q_GADGET
    FIELD(QList<CalendarClaims>, claims);
};

//! One reward a day along a run of days, which begins anew at its end. A missed day costs nothing.
class Calendar {
public:
    Calendar(Server& server, Wallet& wallet);

private:
    using DailyCalendarState = Velk::Model::DailyCalendar::DailyCalendarState;

    DailyCalendarState getState(const Call& call);
    DailyCalendarState claim(const Call& call);
    CalendarClaims& claimsOf(int user);

    Server& m_server;
    Wallet& m_wallet;
    CalendarState m_state;
};

} // namespace platform

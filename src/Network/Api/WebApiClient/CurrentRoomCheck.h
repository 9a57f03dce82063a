#pragma once

#include "Core/Records/Api/Account.h"
#include "Network/Api/WebApi/ApiResult.h"

//! What a room panel does with an answer to its regular question where the user is.
struct CurrentRoomCheck {
    enum class Decision : int { Stay = 0, Leave = 1, Start = 2, Retry = 3 };
    static constexpr int IntervalMilliseconds = 3000;

    static Decision Decide(const ApiResult<CurrentRoomResponse>& result);
    //! Equal but for letter case; a null phase equals only null.
    static bool IsPhase(const QString& phase, const QString& expected);
    static bool IsPlayingWithoutRoom(const ApiResult<CurrentRoomResponse>& result);
    //! Gives the incoming room the seats known before when it brings none.
    static void KeepPresents(const std::shared_ptr<Room>& previous, const std::shared_ptr<Room>& incoming);
};

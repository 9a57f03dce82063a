#pragma once

#include "Core/Records/UserData.h"

//! Leaves of the catalogues what is the same for everybody: what the user has in them goes.
inline void forgetBelongings(UserData& data) {
    data.userMainUnit = {};
    data.gameResult.clear();
    for (LotteryModel& lottery : data.lotteryModel)
        lottery.ticketsUser = 0;
}

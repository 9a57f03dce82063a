/*
 * Fills three lists of numbers and turns each wheel's scroll offset into a place in its list.
 * FillDateTimes() sets the lists and places, choose() moves a place, and Done() stores the chosen
 * date through ConvertToMiladi().
 */
#include "Lobby/Profile/Developer/UserProfileEditAllBirthData.h"

#include "Core/App/VelkManager.h"
#include "Lobby/Profile/UserProfileEditPanel.h"
#include "Logging/VelkLog.h"

#include <algorithm>
#include <cmath>
#include <numeric>

static QList<int> numbers(int from, int to) {
    QList<int> list(std::max(0, to - from + 1));
    std::iota(list.begin(), list.end(), from);
    return list;
}

void UserProfileEditAllBirthData::FillDateTimes() {
    Year_rtc = numbers(Minimom_Year, Maximom_Year);
    Month_rtc = numbers(Minimom_Month, Maximom_Month);
    Day_rtc = numbers(Minimom_Day, Maximom_Day);
    // With the default years place 70 is 1380; a shorter list starts at its last entry.
    yeartemp = std::min(70, std::max(0, int(Year_rtc.size()) - 1));
    monthtemp = daytemp = 0;
    emit changed();
}

void UserProfileEditAllBirthData::choose(double offset, int length, const QList<int>& list, int& place) {
    if (list.isEmpty()) return;
    const int x = int(std::nearbyint(offset - 25)); // a half goes to the even number
    // Offsets run backwards: in the year list 9925 gives place 0 and 2925 gives (9900 - 2900) /
    // 100 = 70. The clamp holds overscrolling at the ends.
    const int wanted = std::clamp((length - x) / 100, 0, int(list.size()) - 1);
    if (wanted == place) return;
    VelkLog::Log(QString::number(wanted));
    place = wanted;
    emit changed();
}

void UserProfileEditAllBirthData::Done() {
    const auto& user = VelkManager::Instance()->userData->user;
    if (user && !Year_rtc.isEmpty() && !Month_rtc.isEmpty() && !Day_rtc.isEmpty())
        user->BirthDate =
            UserProfileEditPanel::ConvertToMiladi(Year_rtc[yeartemp], Month_rtc[monthtemp], Day_rtc[daytemp]);
    object()->setActive(false);
}

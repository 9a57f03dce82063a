/*
 * Writes the data of a prize row to the log and changes nothing in the row. Bind puts the messages
 * together from the map, and Log adds the prefix or drops them when logs are off.
 */
#include "Lobby/Lottery/LotteryPrizeItemView.h"

#include "Logging/VelkLog.h"

using namespace Qt::StringLiterals;

void LotteryPrizeItemView::Bind(const QVariantMap& prize, QSizeF size) const {
    // A missing key reads as False, since an invalid QVariant converts to false.
    const auto flag = [&](const char* key) { return prize[key].toBool() ? u"True"_s : u"False"_s; };
    const QString state = prize["isUnlock"].toBool() ? u"Unlocked"_s : u"Locked"_s;
    const QString place =
        u"isMainPrize=%1, isLastUnlocked=%2"_s.arg(flag("isMainPrize"), flag("isLastUnlocked"));
    // All arguments go in at once, so a %1 within a prize's name stays plain text.
    Log(u"Bind -> prizeName=%1, unlockState=%2, %3, serverIsUnlock=%4"_s.arg(prize["name"].toString(), state,
                                                                             place, flag("isUnlock")));
    Log(u"ApplyState -> state=%1, %2"_s.arg(state, place));
    Log(u"Size set to: (%1, %2)"_s.arg(size.width()).arg(size.height()));
    if (!prize["isMainPrize"].toBool()) Log(u"Setting %1 state"_s.arg(state));
    Log(u"LoadPrizeIcon -> iconUrl=%1, bannerUrl=%2"_s.arg(prize["background"].toString(),
                                                           prize["banner"].toString()));
}

void LotteryPrizeItemView::Log(const QString& message) const {
    if (enableLogs) VelkLog::Log(u"[LotteryPrizeItemView] "_s + message);
}

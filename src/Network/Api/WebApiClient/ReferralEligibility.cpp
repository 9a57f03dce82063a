#include "Network/Api/WebApiClient/ReferralEligibility.h"

#include "Host/Preferences/Preferences.h"

// Of whichever login was applied last in this run
static bool s_hasSession = false;
static bool s_last = false;

static QString canEnterKey(int userId) { return QStringLiteral("velk.invite.canEnter.%1").arg(userId); }
static QString hideKey(int userId) { return QStringLiteral("velk.invite.hideEntry.%1").arg(userId); }

bool ReferralEligibility::LastCanEnterReferralCode() { return s_last; }

void ReferralEligibility::ApplyFromAuthenticate(int userId, bool canEnterReferralCode) {
    s_hasSession = true;
    s_last = canEnterReferralCode && !IsCodeEntryHidden(userId);
    if (userId == 0) return;
    host::Preferences::instance().setInt(canEnterKey(userId), s_last);
    host::Preferences::instance().save();
}

bool ReferralEligibility::ShouldShowCodeEntry(int userId) {
    if (IsCodeEntryHidden(userId)) return false;
    if (s_hasSession) return s_last;
    return userId != 0 && host::Preferences::instance().getInt(canEnterKey(userId)) == 1;
}

bool ReferralEligibility::IsCodeEntryHidden(int userId) {
    return userId != 0 && host::Preferences::instance().getInt(hideKey(userId)) == 1;
}

void ReferralEligibility::HideCodeEntry(int userId) {
    s_last = false;
    if (userId == 0) return;
    host::Preferences::instance().setInt(hideKey(userId), 1);
    host::Preferences::instance().setInt(canEnterKey(userId), 0);
    host::Preferences::instance().save();
}

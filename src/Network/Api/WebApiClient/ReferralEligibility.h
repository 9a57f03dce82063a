#pragma once

#include <QString>

//! Whether a user may still enter the referral code of the friend who invited them: the server's word at the
//! last login, unless this device has hidden the entry for good. For the main thread.
class ReferralEligibility {
public:
    //! What the last login of this run said; false once the entry was hidden.
    static bool LastCanEnterReferralCode();

    // User id 0 stands for an unknown user, of whom nothing is stored
    static void ApplyFromAuthenticate(int userId, bool canEnterReferralCode);
    static bool ShouldShowCodeEntry(int userId);
    static bool IsCodeEntryHidden(int userId);
    static void HideCodeEntry(int userId);
};

#pragma once

#include <QString>

//! A referral code that was captured before the user is logged in. The device login sends it along. It lives
//! only in memory; for the main thread.
struct ReferralPendingCode {
    static inline QString Value;

    //! Keeps the code; one that cannot be a referral code leaves none.
    static void Set(const QString& code);
    //! The code as servers know it, or null. It stays pending.
    static QString PeekNormalized();
    static void Clear() { Value = QString(); }
};

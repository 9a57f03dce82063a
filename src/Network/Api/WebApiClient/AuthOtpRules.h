#pragma once

#include <QString>

//! One-time codes: four digits, the first of them not 0.
struct AuthOtpRules {
    static constexpr int DigitCount = 4;
    static constexpr int CooldownSeconds = 120;     //!< between two requests for a code
    static constexpr int VerifyWindowSeconds = 600; //!< how long a code may be entered

    //! False, with 0 in `otp`, when the text is no code.
    static bool TryParseOtp(const QString& raw, int& otp);
};

/*
 * Accepts only four characters that read as 1000 to 9999.
 */
#include "Network/Api/WebApiClient/AuthOtpRules.h"

bool AuthOtpRules::TryParseOtp(const QString& raw, int& otp) {
    otp = raw.size() == DigitCount ? raw.toInt() : 0;
    // Turns away "0123", which reads as 123, and "-123"; text that is no number has already given
    // 0.
    if (otp < 1000) otp = 0;
    return otp != 0;
}

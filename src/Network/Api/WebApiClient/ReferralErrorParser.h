#pragma once

#include "Core/Records/Model/Referral.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

//! What a failed answer about invitations means: the server's own code and text, the words for the user, and
//! what becomes of the field for the code.
struct ReferralErrorParser : AreaErrorParser {
    //! No code will ever be accepted from this account.
    static bool ShouldHideCodeEntryPermanently(const ApiOutcome& result);
    //! Another code may be.
    static bool ShouldKeepInputForRetry(const ApiOutcome& result);
    static QString ToFa(int code);
    static QString ToFa(const ApiOutcome& result);
};

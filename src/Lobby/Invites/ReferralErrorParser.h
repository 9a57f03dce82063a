#pragma once

#include "Core/Records/Response.h"
#include "Network/Api/WebApi/ApiResult.h"

//! What a failed call about invitations means for the user, and for the place where codes are entered.
struct ReferralErrorParser {
    static bool TryParse(const ApiOutcome& result, std::optional<Response>& error);
    static std::optional<int> GetErrorId(const ApiOutcome& result);
    static QString GetErrorTitle(const ApiOutcome& result);
    //! The user can never enter a code again.
    static bool ShouldHideCodeEntryPermanently(const ApiOutcome& result);
    //! Another code may do.
    static bool ShouldKeepInputForRetry(const ApiOutcome& result);
    static QString ToFa(int code);
    static QString ToFa(const ApiOutcome& result);
};

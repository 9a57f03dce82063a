#pragma once

#include "Network/Api/WebApi/ApiV2ErrorParser.h"

//! What a failed call about the channels' rewards means for the user and the list.
struct SocialMediaRewardErrorParser : AreaErrorParser {
    static bool IsAlreadyClaimed(const ApiOutcome& result);
    static bool ShouldRefreshCatalog(const ApiOutcome& result);
    static bool ShouldDisableClaim(const ApiOutcome& result);
    static QString ToFa(int code);
    static QString ToFa(const ApiOutcome& result);
};

#pragma once

#include "Core/Records/Response.h"
#include "Network/Api/WebApi/ApiResult.h"

//! What a failed call about the channels' rewards means for the user and the list.
struct SocialMediaRewardErrorParser {
    static bool TryParse(const ApiOutcome& result, std::optional<Response>& error);
    static std::optional<int> GetErrorId(const ApiOutcome& result);
    static QString GetErrorTitle(const ApiOutcome& result);
    static bool IsAlreadyClaimed(const ApiOutcome& result);
    static bool ShouldRefreshCatalog(const ApiOutcome& result);
    static bool ShouldDisableClaim(const ApiOutcome& result);
    static QString ToFa(int code);
    static QString ToFa(const ApiOutcome& result);
};

#pragma once

#include "Core/Records/Response.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

//! The server's own code and text in a failed answer about reminders.
struct NotificationErrorParser {
    static bool TryParse(const ApiOutcome& result, std::optional<Response>& error) {
        return ApiV2ErrorParser::TryToResponse(result, error);
    }
    static std::optional<int> GetErrorId(const ApiOutcome& result) {
        std::optional<Response> error;
        return TryParse(result, error) ? std::optional<int>(error->id) : std::nullopt;
    }
    static QString GetErrorTitle(const ApiOutcome& result) {
        std::optional<Response> error;
        return TryParse(result, error) ? error->title : QString();
    }
};

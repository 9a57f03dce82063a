#pragma once

#include "Core/Records/Model/Friend.h"
#include "Core/Records/Response.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

//! The server's own code and text in a failed answer about friends or reports.
struct FriendErrorParser {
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
    static bool IsChatReadOnlyDueToBlock(const ApiOutcome& result) {
        return GetErrorId(result) == Velk::Model::Friend::FriendErrorCodes::ChatReadOnlyDueToBlock;
    }
    static bool IsYouBlockedThem(const ApiOutcome& result) {
        return GetErrorId(result) == Velk::Model::Friend::FriendErrorCodes::YouBlockedThem;
    }
};

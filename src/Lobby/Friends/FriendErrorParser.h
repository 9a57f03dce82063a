#pragma once

#include "Core/Records/Model/Friend.h"
#include "Network/Api/WebApi/ApiV2ErrorParser.h"

//! The server's own code and text in a failed answer about friends or reports.
struct FriendErrorParser : AreaErrorParser {
    static bool IsChatReadOnlyDueToBlock(const ApiOutcome& result) {
        return GetErrorId(result) == Velk::Model::Friend::FriendErrorCodes::ChatReadOnlyDueToBlock;
    }
    static bool IsYouBlockedThem(const ApiOutcome& result) {
        return GetErrorId(result) == Velk::Model::Friend::FriendErrorCodes::YouBlockedThem;
    }
};

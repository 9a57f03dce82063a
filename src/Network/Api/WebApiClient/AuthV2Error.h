#pragma once

#include "Core/Records/Api/ApiV2ErrorBody.h"
#include "Network/Api/WebApi/ApiResult.h"

//! Texts for the user about failed logins and one-time codes.
struct AuthV2Error {
    //! Reads the error body out of a failed result. False when there is none or it says nothing.
    static bool TryParse(const ApiOutcome& result, std::optional<ApiV2ErrorBody>& error);
    //! The server's error code, which may be 0; nothing without an error body.
    static std::optional<int> GetCode(const ApiOutcome& result);
    static QString ToFa(const ApiOutcome& result);
    static QString ToFa(int code);
};

#pragma once

#include "Core/Records/Api/ApiV2ErrorBody.h"
#include "Core/Records/Response.h"
#include "Network/Api/WebApi/ApiResult.h"

//! Turns failed calls into the id and title that the areas of the app translate into texts for the user.
class ApiV2ErrorParser {
public:
    //! False, mostly without a record, for a success and for a failure that names no error of the server.
    static bool TryToResponse(const ApiOutcome& result, std::optional<Response>& error);

    //! Reads the error body out of a failed result. False when it says nothing.
    static bool TryParse(const ApiOutcome& result, std::optional<ApiV2ErrorBody>& error);
};

//! The base of the areas' own parsers: what the server itself says of a failed call.
struct AreaErrorParser {
    static bool TryParse(const ApiOutcome& result, std::optional<Response>& error) {
        return ApiV2ErrorParser::TryToResponse(result, error);
    }
    static std::optional<int> GetErrorId(const ApiOutcome& result);
    static QString GetErrorTitle(const ApiOutcome& result);

protected:
    //! What the user is told; `textOf` knows the area's codes.
    static QString textFor(const ApiOutcome& result, QString (*textOf)(int code));
};

#pragma once

#include "Core/Records/Response.h"
#include "Network/Api/WebApi/ApiResult.h"

//! Texts for the user about failures of the picture gallery, and what they ask of it.
struct ProfilePicturesErrorParser {
    static bool TryParse(const ApiOutcome& result, std::optional<Response>& error);
    static std::optional<int> GetErrorId(const ApiOutcome& result);
    static QString GetErrorTitle(const ApiOutcome& result);
    static bool IsAlreadyBought(const ApiOutcome& result);
    static bool IsNotOwned(const ApiOutcome& result);
    //! The gallery that the user sees is out of date.
    static bool ShouldRefreshGallery(const ApiOutcome& result);
    static QString ToFa(const ApiOutcome& result);
    static QString ToFa(int code);
};

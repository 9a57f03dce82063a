#pragma once

#include "Network/Api/WebApi/ApiV2ErrorParser.h"

//! Texts for the user about failures of the picture gallery, and what they ask of it.
struct ProfilePicturesErrorParser : AreaErrorParser {
    static bool IsAlreadyBought(const ApiOutcome& result);
    static bool IsNotOwned(const ApiOutcome& result);
    //! The gallery that the user sees is out of date.
    static bool ShouldRefreshGallery(const ApiOutcome& result);
    static QString ToFa(const ApiOutcome& result);
    static QString ToFa(int code);
};

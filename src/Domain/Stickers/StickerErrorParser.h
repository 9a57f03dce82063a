#pragma once

#include "Network/Api/WebApi/ApiV2ErrorParser.h"

#include <optional>

//! What the server's errors about stickers mean, and how the user is told.
class StickerErrorParser : public AreaErrorParser {
public:
    static QString ToFa(int code);
    static QString ToFa(const ApiOutcome& result);

    static bool IsNotFound(const ApiOutcome& result);
    static bool IsRateLimited(const ApiOutcome& result);
    static bool IsPriceChanged(const ApiOutcome& result);
    //! Whether the server named this one of the StickerErrorCodes.
    static bool Is(const ApiOutcome& result, int code) { return GetErrorId(result) == code; }
    static bool IsFreePack(const ApiOutcome& result);
    static bool IsInactivePack(const ApiOutcome& result);
    static bool IsInsufficientBalance(const ApiOutcome& result);
    static bool IsFavoritesInvalid(const ApiOutcome& result);
    static bool IsStickerUnavailable(const ApiOutcome& result);
    static bool IsInvalidRequest(const ApiOutcome& result);
    static bool IsWrongMode(const ApiOutcome& result);
    static bool IsCategoryNotFound(const ApiOutcome& result);
};

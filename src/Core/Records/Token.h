#pragma once

#include "Core/Records/Field.h"

#include <coroutine>

//! The login tokens. Never log one.
struct Token {
    Q_GADGET
    FIELD(int, UserId) = 0;
    FIELD(QString, AccessToken);             //!< bearer token of the web API and the socket
    FIELD(QString, RefreshToken);            //!< buys a new pair
    FIELD(DateTime, AccessTokenExpiration);  //!< UTC
    FIELD(DateTime, RefreshTokenExpiration); //!< UTC
    FIELD(bool, isNewUser) = false;          //!< the login created the account

    //! Whether a token that ends at `expiry` has more than a day left.
    static bool HasOverADayLeft(DateTime expiry, DateTime utcNow) {
        return expiry - utcNow > TimeSpan(TimeSpan::TicksPerDay);
    }

    // The older check; the start-up has its own. Records know no web API, so `tokens`, a TokenApi, is given.

    //! True while the access token has over a day left, and else when the pair could be renewed.
    template <class Api>
    auto ValidationToken(Api& tokens, DateTime utcNow) const -> decltype(tokens.GetNewToken(QString())) {
        if (HasOverADayLeft(AccessTokenExpiration, utcNow)) co_return true;
        co_return co_await UpdateToken(tokens, RefreshTokenExpiration, utcNow);
    }
    //! Renews and stores the pair. False, without a request, when the refresh token ends within a day.
    template <class Api>
    auto UpdateToken(Api& tokens, DateTime refreshTokenExpiration, DateTime utcNow) const
        -> decltype(tokens.GetNewToken(QString())) {
        if (!HasOverADayLeft(refreshTokenExpiration, utcNow)) co_return false;
        co_return co_await tokens.GetNewToken(RefreshToken);
    }
};

#pragma once

#include "Core/Records/Field.h"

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
};

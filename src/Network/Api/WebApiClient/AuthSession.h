#pragma once

#include "Core/Records/Api/Auth.h"
#include "Network/Api/WebApi/ApiContext.h"

//! Turns a login answer into the signed-in state of the app. Answers that belong to an earlier account change
//! nothing. The app root is given as it is: `AuthSession::ApplyAsync(root, login)`.
struct AuthSession {
    //! Stores tokens and user, loads the user anew, and renews the notification schedule; connects to the
    //! socket server with the new tokens if `reconnectEcho`. Does nothing without a login.
    static QCoro::Task<> ApplyAsync(ApiContext app, std::optional<LoginResponseV2> login,
                                    bool reconnectEcho = true);
    //! The part of it that needs no server.
    static void ApplyLogin(const ApiContext& app, const LoginResponseV2& login);

    //! Stores the token pair and gives it back. The refresh token of the same user is kept when the new pair
    //! has none.
    static std::optional<Token> ApplyTokenPair(const ApiContext& app, std::optional<Token> token);

    static QCoro::Task<> RefreshMeAsync(ApiContext app);
    //! Never fails.
    static QCoro::Task<> TryRefreshNotificationScheduleAsync(ApiContext app);
    //! Connects to the socket server anew, with these tokens.
    static void ReconnectEcho(const ApiContext& app, const std::optional<Token>& token);
};

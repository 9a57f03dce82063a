#pragma once

#include "Core/Records/UserData.h"
#include "Host/Frame/Routine.h"
#include "Host/Tasks/Cancellation.h"

#include <QCoro/QCoroTask>

namespace Network {

class AuthHandler;

//! What the connection needs of the signed-in account. Called on the main thread.
struct TokenAccess {
    struct Answer {
        bool cancelled = false;
        std::optional<Token> token; //!< none when the request failed
    };
    //! Where the stored tokens are; null without an app root.
    std::function<std::shared_ptr<UserData>()> userData;
    //! Asks the server for a new pair. May throw.
    std::function<QCoro::Task<Answer>(QString refreshToken, host::CancellationToken)> requestRefresh;
    std::function<void(const Token&)> applyTokenPair;
};

//! Renews the access token before a connection is made with it. An answer that belongs to an earlier account
//! is never used; one that comes too late for its run is used by the next.
class TokenRefresh {
public:
    //! Told at most once a run; not at all where the run says nothing about the tokens.
    using Report = std::function<void(bool attempted, bool succeeded)>;

    TokenRefresh(TokenAccess access, AuthHandler& authHandler, double timeoutSeconds, Report report)
        : m_access(std::move(access)), m_authHandler(authHandler), m_timeoutSeconds(timeoutSeconds),
          m_report(std::move(report)) {}
    ~TokenRefresh() { Cancel(); }

    //! One run, before an attempt to connect.
    host::Routine Run();
    //! Ends the request, and makes its answer invalid. For every change of account.
    void Cancel();

private:
    struct Request {
        host::CancellationSource cancel;
        bool isDone = false;
        TokenAccess::Answer answer;
    };

    void start(const QString& refreshToken);
    void apply(const TokenAccess::Answer& answer, UserData& data);
    bool isNearExpiry(const UserData& data) const;

    const TokenAccess m_access;
    AuthHandler& m_authHandler;
    const double m_timeoutSeconds;
    const Report m_report;
    std::shared_ptr<Request> m_request; //!< going on, or done and not yet applied
};

} // namespace Network

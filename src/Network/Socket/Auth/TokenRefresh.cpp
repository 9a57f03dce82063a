/*
 * Run decides before a connection attempt whether the access token needs renewing, starts the
 * request as a detached task and polls it once a frame up to a time limit. Both share a Request
 * object, which m_request keeps for the next run if the answer is late. The result goes through
 * apply to the stored account and to the AuthHandler, and the report callback hears of the
 * outcome.
 */
#include "Network/Socket/Auth/TokenRefresh.h"

#include "Host/Frame/DeviceTime.h"
#include "Host/Log/Log.h"
#include "Host/Tasks/Detach.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Auth/AuthHandler.h"
#include "Network/Socket/Core/SocketTime.h"

namespace Network {

// A waiting Run holds its own share and sees that m_request is another one now, so it ends without
// applying the answer.
void TokenRefresh::Cancel() {
    if (const auto request = std::exchange(m_request, nullptr)) request->cancel.cancel();
}

host::Routine TokenRefresh::Run() {
    const auto data = m_access.userData ? m_access.userData() : nullptr;
    // Without a refresh token there is nothing to renew, as for a guest: the report says not
    // attempted, and no failure.
    if (!data || !data->token || data->token->RefreshToken.isEmpty()) {
        m_report(false, true);
        co_return;
    }
    // This answer came after the run that asked had given up. One without a token is dropped, and
    // the expiry is looked at afresh.
    if (m_request && m_request->isDone) {
        const auto earlier = std::exchange(m_request, nullptr);
        if (earlier->answer.token) {
            apply(earlier->answer, *data);
            co_return;
        }
    }
    // A request still going on is waited for, not doubled.
    if (!m_request) {
        if (!isNearExpiry(*data)) {
            m_report(false, true);
            co_return;
        }
        VelkLog::Log(QStringLiteral(
            "[SocketService] Access token expired or near expiry — refreshing before reconnect."));
        start(data->token->RefreshToken);
    }

    const auto request = m_request;
    const double startedAt = SocketTime::seconds();
    while (!request->isDone && SocketTime::seconds() - startedAt < m_timeoutSeconds)
        co_await host::nextFrame();
    if (request != m_request) co_return; // another account by now
    if (!request->isDone) {
        VelkLog::Warning(QStringLiteral(
            "[SocketService] Token refresh still running. The next attempt will wait for it."));
        co_return;
    }
    m_request.reset();
    // Asks for the data again, as it may have changed during the wait.
    if (const auto now = m_access.userData()) apply(request->answer, *now);
}

// With a zero time span at 12:00, a token that ends at 12:02 counts as near expiry and one that
// ends at 12:03 does not. A stored span of 3650 days or more either way is ignored.
bool TokenRefresh::isNearExpiry(const UserData& data) const {
    const TimeSpan lead = data.localData.timeSpan;
    const bool isPlausible = std::abs(lead.totalDays()) < 3650;
    const DateTime now = host::steadyNow() + (isPlausible ? lead : TimeSpan());
    return data.token->AccessTokenExpiration <= now + TimeSpan(2 * TimeSpan::TicksPerMinute);
}

void TokenRefresh::start(const QString& refreshToken) {
    m_request = std::make_shared<Request>();
    // Captures its own shares and not `this`, since the task may outlast the object.
    host::detach([request = m_request, ask = m_access.requestRefresh, refreshToken]() -> QCoro::Task<> {
        try {
            request->answer = co_await ask(refreshToken, request->cancel.token());
        } catch (const host::Cancelled&) {
            request->answer.cancelled = true;
        } catch (const std::exception& error) {
            VelkLog::Error(QStringLiteral("[SocketService] Token refresh failed: ") + error.what());
        }
        // Comes last, also after an exception, because Run reads the answer once this is set.
        request->isDone = true;
    });
}

void TokenRefresh::apply(const TokenAccess::Answer& answer, UserData& data) {
    // Says nothing to the report, so a cancelled request is not taken for a failed one.
    if (answer.cancelled) return;
    if (!answer.token) {
        VelkLog::Warning(QStringLiteral("[SocketService] Token refresh failed."));
        return m_report(true, false);
    }
    const Token& fresh = *answer.token;
    if (fresh.AccessToken.isEmpty()) {
        VelkLog::Warning(QStringLiteral("[SocketService] Token refresh returned no access token."));
        return m_report(true, false);
    }
    if (!data.user)
        VelkLog::Warning(QStringLiteral("[SocketService] Token refreshed but user profile not loaded yet — "
                                        "keeping existing credentials."));
    const int userId = data.user ? data.user->Id : m_authHandler.UserId();

    // Another refresh may have been faster; the pair that lasts longer is the valid one
    const std::optional<Token> stored = data.token;
    // If the stored token ends at 12:30 and the fresh one at 12:20, the stored pair is used and
    // the fresh one is not saved. With equal times the fresh one wins.
    if (stored && !stored->AccessToken.isEmpty() &&
        stored->AccessTokenExpiration > fresh.AccessTokenExpiration) {
        m_authHandler.SetCredentials(stored->AccessToken, stored->RefreshToken, userId);
        return m_report(false, true);
    }
    m_access.applyTokenPair(fresh);
    m_authHandler.SetCredentials(fresh.AccessToken, fresh.RefreshToken, userId);
    m_report(true, true);
    VelkLog::Log(QStringLiteral("[SocketService] Token refreshed before reconnect."));
}

} // namespace Network

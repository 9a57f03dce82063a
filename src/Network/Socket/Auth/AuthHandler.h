#pragma once

#include "Core/Records/ObjectForSend.h"

#include <QObject>

namespace Network {

class SocketState;

//! The credentials of the connection. They travel in the address that the socket is opened with, and the
//! server answers with a message of its own.
class AuthHandler : public QObject {
    Q_OBJECT

public:
    enum class AuthMode : int { None = 0, User = 1, Guest = 2 };

    explicit AuthHandler(SocketState& state) : m_state(state) {}

    void SetCredentials(const QString& token, const QString& refreshToken, int userId);
    void SetGuestCredentials(const QString& guestId);
    const QString& Token() const { return m_token; }
    const QString& RefreshToken() const { return m_refreshToken; }
    int UserId() const { return m_userId; }

    //! The address to connect to, for now only: it holds the time. Never log its query. Throws
    //! std::logic_error before any credentials were set.
    QString BuildCurrentAuthUrl(const QString& baseUrl) const;
    //! The message in that address, for a token or a guest's id.
    static ObjectForSend BuildEnvelope(const QString& credential);

    static bool IsAuthResponse(const ObjectForSend& message) {
        return message.code() == ObjectForSend::TodoEnum::Authenticate;
    }
    //! Takes the server's answer. Anything but an authentication message is a refusal, with its reason as the
    //! first payload.
    void HandleAuthResponse(const ObjectForSend& message);

    //! The reason, unless it may hold a token.
    static QString RedactAuthFailure(const QString& reason);

signals:
    void OnAuthSuccess();
    void OnAuthFailed(const QString& reason);

private:
    SocketState& m_state;
    AuthMode m_authMode = AuthMode::None;
    QString m_token;
    QString m_refreshToken;
    int m_userId = 0;
    QString m_guestId;
};

} // namespace Network

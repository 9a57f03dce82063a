/*
 * Holds either a user's tokens or a guest's id, and packs the one in use into the query of the
 * address to connect to. The server's answer comes back through HandleAuthResponse, which writes
 * the result to the shared SocketState and then emits a signal. Credentials must be set before an
 * address is built.
 */
#include "Network/Socket/Auth/AuthHandler.h"

#include "Host/Frame/DeviceTime.h"
#include "Logging/VelkLog.h"
#include "Network/Socket/Core/SocketState.h"
#include "Network/Socket/Core/SocketTime.h"
#include "Network/Socket/Protocol/JsonMessageSerializer.h"

#include <QUrl>

#include <stdexcept>

namespace Network {

void AuthHandler::SetCredentials(const QString& token, const QString& refreshToken, int userId) {
    m_authMode = AuthMode::User;
    m_token = token;
    m_refreshToken = refreshToken;
    m_userId = userId;
    m_guestId.clear();
}

void AuthHandler::SetGuestCredentials(const QString& guestId) {
    // Empties the user's values, but also sets the mode to User, so the guest mode has to be set
    // after it.
    SetCredentials({}, {}, 0);
    m_authMode = AuthMode::Guest;
    m_guestId = guestId;
}

ObjectForSend AuthHandler::BuildEnvelope(const QString& credential) {
    ObjectForSend envelope(ObjectForSend::TodoEnum::Authenticate);
    envelope.state = {int(ObjectForSend::StateEnum::Authenticate)};
    envelope.sendDateTime = host::deviceNow();
    envelope.addPayload(credential, QStringLiteral("System.String"));
    return envelope;
}

QString AuthHandler::BuildCurrentAuthUrl(const QString& baseUrl) const {
    if (m_authMode == AuthMode::None) throw std::logic_error("Authentication context is not initialized.");
    const ObjectForSend envelope = BuildEnvelope(m_authMode == AuthMode::Guest ? m_guestId : m_token);
    // The JSON has quotes and may have "&" or "+", which would change the meaning of a query. The
    // encoded form is plain ASCII.
    const QByteArray query = QUrl::toPercentEncoding(JsonMessageSerializer::Serialize(envelope));
    return baseUrl + QStringLiteral("?objectForSend=") + QString::fromLatin1(query);
}

void AuthHandler::HandleAuthResponse(const ObjectForSend& message) {
    if (IsAuthResponse(message)) {
        VelkLog::Log(QStringLiteral("[AuthHandler] Authentication successful"));
        // Set before the signal, so that listeners already find the new state.
        m_state.SetAuthenticated(true);
        emit OnAuthSuccess();
        return;
    }
    VelkLog::Error(QStringLiteral("[AuthHandler] Authentication failed."));
    m_state.SetAuthenticated(false);
    emit OnAuthFailed(RedactAuthFailure(message.objectData.isEmpty() ? QString() : message.objectData[0]));
}

// A reason of 180 characters still passes, one of 181 becomes the general text, as does an empty
// one.
QString AuthHandler::RedactAuthFailure(const QString& reason) {
    // Encoded tokens begin with these letters
    const bool isUnsafe = reason.isEmpty() || reason.size() > 180 || reason.contains(u"eyJ");
    return isUnsafe ? QStringLiteral("Authentication failed") : reason;
}

} // namespace Network

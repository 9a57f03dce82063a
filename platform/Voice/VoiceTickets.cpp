#include "platform/Voice/VoiceTickets.h"

#include "Core/Records/Serializer.h"
#include "platform/Server/Reply.h"

#include <QMessageAuthenticationCode>
#include <QRandomGenerator>

using namespace Qt::StringLiterals;

namespace platform {

struct VoiceTicketRoom {
    FIELD(QString, room);
    FIELD(qint64, id) = 0;
    FIELD(bool, canPublish) = false;
    FIELD(bool, canSubscribe) = false;
};

//! Clients read some of these for their logs.
struct VoiceTicketClaims {
    FIELD(QString, iss);
    FIELD(QString, sub);
    FIELD(qint64, nbf) = 0;
    FIELD(qint64, exp) = 0;
    FIELD(::platform::VoiceTicketRoom, video);
};

static const QByteArray Header = R"({"alg":"HS256","typ":"JWT"})";
static constexpr auto Encoding = QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals;

static QByteArray randomKey() {
    QByteArray key(32, Qt::Uninitialized);
    QRandomGenerator::system()->fillRange(reinterpret_cast<quint32*>(key.data()), key.size() / 4);
    return key;
}

static qint64 unixSeconds(DateTime time) { return time.toQDateTime().toSecsSinceEpoch(); }

VoiceTickets::VoiceTickets(const ServerClock& clock) : m_clock(clock), m_key(randomKey()) {}

QByteArray VoiceTickets::signature(const QByteArray& content) const {
    return QMessageAuthenticationCode::hash(content, m_key, QCryptographicHash::Sha256).toBase64(Encoding);
}

QString VoiceTickets::sign(const Ticket& ticket) const {
    const DateTime now = m_clock.now();
    VoiceTicketClaims claims;
    claims.iss = u"velk-platform"_s;
    claims.sub = QString::number(ticket.user);
    claims.nbf = unixSeconds(now);
    claims.exp = unixSeconds(now + Life);
    claims.video.room = roomName(ticket.room);
    claims.video.id = ticket.room;
    claims.video.canPublish = ticket.grants.canPublish;
    claims.video.canSubscribe = ticket.grants.canSubscribe;
    const QByteArray content =
        Header.toBase64(Encoding) + '.' + Serializer::SerializeUtf8(claims).toBase64(Encoding);
    return QString::fromLatin1(content + '.' + signature(content));
}

VoiceTickets::Ticket VoiceTickets::check(const QString& token) const {
    const QByteArray text = token.toLatin1();
    const auto end = text.lastIndexOf('.');
    // Compared as digests, so that the time it takes tells nothing
    const auto digest = [this](const QByteArray& value) {
        return QMessageAuthenticationCode::hash(value, m_key, QCryptographicHash::Sha256);
    };
    if (end < 0 || digest(text.mid(end + 1)) != digest(signature(text.left(end))))
        throw Refusal{401, 0, u"Invalid ticket"_s};
    const auto claims = Serializer::Deserialize<VoiceTicketClaims>(
        QByteArray::fromBase64(text.mid(text.indexOf('.') + 1, end - text.indexOf('.') - 1), Encoding));
    if (claims.exp <= unixSeconds(m_clock.now())) throw Refusal{401, 0, u"The ticket has run out"_s};
    return {claims.sub.toInt(), claims.video.id, {claims.video.canPublish, claims.video.canSubscribe}};
}

} // namespace platform

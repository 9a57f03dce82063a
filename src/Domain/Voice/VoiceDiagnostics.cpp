/*
 * Builds log texts about joining audio rooms from addresses, tokens and the properties of
 * arbitrary objects. Text on its way to the log passes through masked, which replaces the
 * session's token and whatever has the form of an encoded JSON object with a marker that gives the
 * length. Failures while reading a token become part of the text instead of reaching the caller.
 * Objects are read through Qt's property system, where a property with a telling name is redacted
 * by name and other values are cleaned and shortened.
 */
#include "Domain/Voice/VoiceDiagnostics.h"

#include "Core/Records/DateTime.h"

#include <QAbstractEventDispatcher>
#include <QMetaProperty>
#include <QRegularExpression>
#include <QThread>
#include <QUrl>

#include <nlohmann/json.hpp>

using namespace Qt::StringLiterals;

static QString& sessionToken() {
    static QString token;
    return token;
}

void VoiceDiagnostics::setSessionToken(const QString& token) { sessionToken() = token; }

QString VoiceDiagnostics::masked(QString text) {
    const auto mask = [](qsizetype length) { return u"<possible-jwt len=%1>"_s.arg(length); };
    // Replacing an empty string would insert the marker around every character, hence the check.
    if (const QString& token = sessionToken(); !token.isEmpty()) text.replace(token, mask(token.size()));
    // Encoded JSON objects begin like this, and so do tokens
    static const QRegularExpression token(u"eyJ[\\w-]{8,}(\\.[\\w-]*){0,2}"_s);
    // The marker contains no "eyJ", so each round removes one match and the loop ends. In "a
    // eyJabcdefgh.x.y b" the match has 15 characters, which leaves "a <possible-jwt len=15> b".
    for (auto found = token.match(text); found.hasMatch(); found = token.match(text))
        text.replace(found.capturedStart(), found.capturedLength(), mask(found.capturedLength()));
    return text;
}

QString VoiceDiagnostics::bare(const QString& url) {
    const QUrl parsed(url.trimmed(), QUrl::StrictMode);
    if (url.isEmpty()) return {};
    if (!parsed.isValid()) return u"<unreadable len=%1>"_s.arg(url.size());
    // User info, query and fragment are dropped whole; masking then covers a token within the
    // path.
    return masked(
        parsed.adjusted(QUrl::RemoveUserInfo | QUrl::RemoveQuery | QUrl::RemoveFragment).toString());
}

QString VoiceDiagnostics::NormalizeMediaServerUrl(const QString& url) {
    QString result = url.trimmed();
    if (result.isEmpty()) return {};
    // The prefixes include the colon, so the http one cannot match an https address, and a
    // replaced prefix matches neither.
    for (const auto& [from, to] : {std::pair(u"http://"_s, u"ws://"_s), {u"https://"_s, u"wss://"_s}})
        if (result.startsWith(from, Qt::CaseInsensitive)) result.replace(0, from.size(), to);
    while (result.endsWith(u'/'))
        result.chop(1);
    return result;
}

void VoiceDiagnostics::LogVoiceJoinInfo(const VoiceJoinInfo& info) {
    // The address appears twice: as it was received, without its private parts, and taken apart in
    // the form that clients use.
    log(u"[MediaStream][Join] JoinInfo identity=%1 roomName=%2 "_s.arg(info.identity, info.roomName) +
        u"publish=%1 subscribe=%2 iceCount=%3 "_s.arg(nameOf(info.canPublish), nameOf(info.canSubscribe))
            .arg(info.iceServers.size()) +
        u"rawUrl="_s + bare(info.url) + u' ' + DescribeUrl(NormalizeMediaServerUrl(info.url)) + u' ' +
        DescribeJoinToken(info.token));
    // For user names and credentials the log tells only whether they are there.
    const auto presence = [](const QString& value) { return value.isEmpty() ? u"absent"_s : u"present"_s; };
    for (int i = 0; i < info.iceServers.size(); ++i)
        log(u"[MediaStream] ICE[%1] configured username=%2 credential=%3"_s.arg(i).arg(
            presence(info.iceServers[i].username), presence(info.iceServers[i].credential)));
}

QString VoiceDiagnostics::DescribeUrl(const QString& url) {
    if (url.isEmpty()) return u"url=<empty>"_s;
    const QUrl parsed(url, QUrl::StrictMode);
    // QUrl also accepts relative addresses as valid, so these need a test of their own.
    if (!parsed.isValid() || parsed.isRelative())
        return u"urlParseError=%1 rawLen=%2"_s
            .arg(parsed.isValid() ? u"not an absolute address"_s : u"malformed address"_s)
            .arg(url.size());
    const QString scheme = parsed.scheme();
    const bool isSecure = scheme == u"https" || scheme == u"wss";
    // An address without a port gets its scheme's default, so a ws address reaches the 7880 hint
    // below only if it names that port.
    const int port = parsed.port(isSecure ? 443 : 80);
    QString hint;
    if (scheme == u"http" || scheme == u"https")
        hint = u" HINT=http_room_service_address"_s;
    else if (scheme == u"ws" && port == 7880)
        hint = u" HINT=default_signalling_port"_s;
    else if (scheme == u"wss")
        hint = u" HINT=tls_websocket"_s;
    const QString path = parsed.path().isEmpty() ? u"/"_s : masked(parsed.path());
    // One arg call fills all places in a single pass, so a "%2" within the path is not taken for a
    // placeholder.
    return u"scheme=%1 host=%2 port=%3 path=%4%5"_s.arg(scheme, parsed.host(), QString::number(port), path,
                                                        hint);
}

// Reads the claims from the second of the parts between dots; the signature is not checked, so the
// result is a description and no proof of validity.
QString VoiceDiagnostics::DescribeJoinToken(const QString& token) {
    if (token.isEmpty()) return u"token=empty"_s;
    const auto parts = QStringView(token).split(u'.');
    if (parts.size() < 2) return u"tokenLen=%1 (not jwt)"_s.arg(token.size());
    const auto fail = [&] { return u"tokenLen=%1 (payload unreadable)"_s.arg(token.size()); };
    const auto payload = QByteArray::fromBase64Encoding(
        parts[1].toLatin1(), QByteArray::Base64UrlEncoding | QByteArray::AbortOnBase64DecodingErrors);
    // Four Base64 characters carry three bytes; a single one left over holds six bits and cannot
    // make a byte, so a length such as 5 or 9 is rejected.
    if (parts[1].size() % 4 == 1 || !payload) return fail();
    try {
        // Claims lie flat; endless nesting would overflow the stack
        const auto isFlat = [](int depth, nlohmann::json::parse_event_t, const auto&) { return depth < 3; };
        // The outer object has depth 0 and the grants within "video" depth 2, so these are kept,
        // while the items of a list among them, at depth 3, are dropped.
        const auto claims = nlohmann::json::parse((*payload).begin(), (*payload).end(), isFlat);
        const auto text = [](const nlohmann::json& from, const char* name) {
            if (!from.is_object() || !from.contains(name) || from[name].is_null()) return u"?"_s;
            const nlohmann::json& value = from[name];
            if (value.is_boolean()) return nameOf(value.get<bool>());
            return QString::fromStdString(value.is_string() ? value.get<std::string>() : value.dump());
        };
        // A missing or null time is nullopt; one given as a string makes get throw, which ends in
        // the unreadable text below.
        const auto time = [&](const char* name) -> std::optional<qint64> {
            if (!claims.contains(name) || claims[name].is_null()) return std::nullopt;
            return claims[name].get<qint64>();
        };
        // Throws if the payload is valid JSON but no object. Without "video" the value is null,
        // and its three fields show as "?".
        const nlohmann::json video = claims.value("video", nlohmann::json());
        const auto ends = time("exp"), begins = time("nbf");
        const qint64 now = DateTime::utcNow().toQDateTime().toSecsSinceEpoch();
        const QString end =
            ends ? QDateTime::fromSecsSinceEpoch(*ends, Qt::UTC).toString(u"yyyy-MM-dd HH:mm:ss'Z'"_s)
                 : u"?"_s;
        // A missing time counts as neither expired nor waiting. With exp 1000 the token is still
        // unexpired at 1000 and expired at 1001; with nbf 1010 it waits at 1000.
        return masked(
            u"iss=%1 sub=%2 room=%3 canPublish=%4 canSubscribe=%5 exp=%6 expired=%7 nbfWait=%8 tokenLen=%9"_s
                .arg(text(claims, "iss"), text(claims, "sub"), text(video, "room"), text(video, "canPublish"),
                     text(video, "canSubscribe"), end, nameOf(ends && *ends < now),
                     nameOf(begins && *begins > now), QString::number(token.size())));
    } catch (const std::exception&) {
        return fail();
    }
}

QString VoiceDiagnostics::DescribeSyncContext() {
    // This is the dispatcher of the calling thread; a thread without one gives "null".
    const auto* dispatcher = QAbstractEventDispatcher::instance();
    return dispatcher ? QString::fromLatin1(dispatcher->metaObject()->className()) : u"null"_s;
}

bool VoiceDiagnostics::IsYieldError(const AudioRoomOperation* operation) {
    return !operation || operation->isError();
}

// A text that merely repeats the class name counts as empty. The object must not be null.
static bool saysSomething(const QString& text, const QObject* object) {
    return !text.trimmed().isEmpty() && text != QLatin1String(object->metaObject()->className());
}

QString VoiceDiagnostics::DescribeYieldError(const QObject* operation) {
    if (!operation) return u"instruction=null"_s;
    // Property names are case-sensitive, hence both spellings; the first informative text wins.
    for (const char* name : {"Error", "error", "Message", "_error", "Exception", "_exception"})
        if (const QString text = TryReadMember(operation, name); saysSomething(text, operation)) return text;
    return DescribeYieldInstruction(operation, 500);
}

QString VoiceDiagnostics::DescribeYieldInstruction(const QObject* operation, int maxChars) {
    if (!operation) return u"instruction=null"_s;
    const QMetaObject* type = operation->metaObject();
    QString result = QString::fromLatin1(type->className()).section(u"::"_s, -1);
    QList<QByteArray> names = operation->dynamicPropertyNames();
    // Walking backwards while prepending keeps the declared order and puts dynamic properties
    // last: a and b declared, c dynamic give a, b, c.
    for (int i = type->propertyCount() - 1; i >= 0; --i)
        names.prepend(type->property(i).name());
    for (const QByteArray& name : names) {
        const QString shown = QString::fromLatin1(name);
        // The name is tested first, so a sensitive property is not even read.
        if (LooksSensitiveName(shown))
            result += u' ' + shown + u"=<redacted>"_s;
        else if (const QString text = TryReadMember(operation, name); saysSomething(text, operation))
            result += u' ' + shown + u'=' + text;
    }
    // The ellipsis comes on top of the limit: a cut at 500 gives 501 characters.
    return result.size() > maxChars ? result.left(maxChars) + u'…' : result;
}

QString VoiceDiagnostics::TryReadMember(const QObject* target, const char* name) {
    const QVariant value = target ? target->property(name) : QVariant();
    return value.isValid() ? SanitizeLogValue(value.toString()) : QString();
}

bool VoiceDiagnostics::LooksSensitiveName(const QString& name) {
    for (const QLatin1String part :
         {"token"_L1, "jwt"_L1, "secret"_L1, "password"_L1, "credential"_L1, "authorization"_L1})
        if (name.contains(part, Qt::CaseInsensitive)) return true;
    return false;
}

bool VoiceDiagnostics::LooksLikeJwt(const QString& value) {
    return value.size() >= 41 && value.count(u'.') == 2;
}

QString VoiceDiagnostics::SanitizeLogValue(const QString& value) {
    if (LooksLikeJwt(value)) return u"<possible-jwt len=%1>"_s.arg(value.size());
    // Masking must come before the cut, which could otherwise leave the start of a token too short
    // to be recognised.
    const QString text = masked(value);
    return text.size() > 240 ? text.left(240) + u'…' : text;
}

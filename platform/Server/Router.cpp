#include "platform/Server/Router.h"

#include "Core/Records/Api/ApiV2ErrorBody.h"

#include <QDebug>
#include <QUuid>

using namespace Qt::StringLiterals;

namespace platform {

std::optional<qint64> Call::number(const QString& key) const {
    bool isNumber = false;
    const qint64 value = text(key).toLongLong(&isNumber);
    return isNumber ? std::optional(value) : std::nullopt;
}

//! Whether the path is of this form; takes what stands in the places of {id} and {name} into the call.
static bool match(const QStringList& pattern, const QStringList& path, Call& call) {
    if (pattern.size() != path.size()) return false;
    call.ids.clear();
    call.names.clear();
    for (qsizetype i = 0; i < path.size(); ++i) {
        bool fits = pattern[i] == path[i];
        if (pattern[i] == u"{id}")
            call.ids.append(path[i].toLongLong(&fits));
        else if (pattern[i] == u"{name}")
            call.names.append(path[i]), fits = !path[i].isEmpty();
        if (!fits) return false;
    }
    return true;
}

static QString titleOf(int status) {
    switch (status) {
    case 400:
        return u"Bad Request"_s;
    case 401:
        return u"Unauthorized"_s;
    case 403:
        return u"Forbidden"_s;
    case 404:
        return u"Not Found"_s;
    case 405:
        return u"Method Not Allowed"_s;
    case 409:
        return u"Conflict"_s;
    case 429:
        return u"Too Many Requests"_s;
    default:
        return u"Error"_s;
    }
}

static Reply errorReply(const Refusal& refusal) {
    ApiV2ErrorBody body{.status = refusal.status, .title = titleOf(refusal.status), .code = refusal.code};
    body.msg = refusal.message;
    body.traceId = QUuid::createUuid().toString(QUuid::Id128);
    body.issues = List<ApiV2ErrorIssue>::emptyList();
    Reply reply = Reply::json(body);
    reply.status = refusal.status;
    if (refusal.retryAfter) reply.retryAfter = QByteArray::number(refusal.retryAfter);
    return reply;
}

Reply Router::handle(Call& call) const {
    const QStringList path = call.path.split(u'/');
    bool isPathKnown = false;
    try {
        for (const Route& route : m_routes) {
            if (!match(route.segments, path, call)) continue;
            isPathKnown = true;
            if (route.method != call.method) continue;
            if (route.access == Access::User) {
                call.user = m_login(call.bearer);
                if (!call.user) throw Refusal{401, 0, u"نشست شما منقضی شده. دوباره وارد شوید."_s};
            }
            return route.handler(call);
        }
        throw isPathKnown ? Refusal{405, 0, u"Method not allowed"_s} : Refusal{404, 0, u"No such route"_s};
    } catch (const Refusal& refusal) {
        return errorReply(refusal);
    } catch (const std::exception& error) {
        // One request's fault must not end everybody's games
        qCritical() << "A request failed:" << call.method << call.path << error.what();
        return errorReply({500, 0, u"انجام این عملیات ممکن نشد."_s});
    }
}

void Router::add(const char* method, const QString& path, Handler handler, Access access) {
    m_routes.append({method, path.split(u'/'), std::move(handler), access});
}

void Router::refuseBody(const QString& path) const {
    for (const auto& [start, code] : m_badRequestCodes)
        if (path.startsWith(start)) throw Refusal{400, code, u"درخواست نامعتبر است."_s};
    throw Refusal{400, 0, u"درخواست نامعتبر است."_s};
}

} // namespace platform

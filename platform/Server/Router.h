#pragma once

// How to add a route. Write a method that takes the call, and the record in the request's body if it has one,
// and returns the record or list to answer with (or nothing); then name both in the constructor of its
// feature:
//
//     server.routes.put("/api/v2/friends/{id}/mute", this, &Friends::setMute);
//
//     void Friends::setMute(const Call& call, const ToggleValueBody& body) {
//         Friendship* friendship = find(call.user, call.id<int>());
//         if (!friendship) throw Refusal{404, FriendErrorCodes::NotFriends, u"..."_s};
//         friendship->isMuted = body.value;
//     }
//
// The caller is logged in unless the route says Access::Anyone, and `call.user` comes from the access token:
// never trust an id in a body for who is asking. A body that may be missing is taken as a std::optional.
// No text in it is longer than Limits.h says.

#include "platform/Server/Limits.h"
#include "platform/Server/Reply.h"

#include <QUrlQuery>

#include <functional>

namespace platform {

//! A request, as its handler sees it.
struct Call {
    int user = 0;    //!< who is asking; 0 where anyone may
    QString address; //!< the client's in the network
    QByteArray method;
    QString path;
    QUrlQuery query;
    QByteArray bearer;     //!< never log it
    QByteArray supportKey; //!< nor this: it opens the support service
    QByteArray contentType;
    QByteArray body;
    QList<qint64> ids; //!< the numbers that stand for {id} in the path
    QStringList names; //!< the texts that stand for {name}

    //! The n-th {id} of the path; refuses the call when it doesn't fit T.
    template <class T = qint64>
    T id(int n = 0) const {
        if (!std::in_range<T>(ids[n])) throw Refusal{404, 0, QStringLiteral("Not found")};
        return T(ids[n]);
    }
    QString text(const QString& key) const { return query.queryItemValue(key, QUrl::FullyDecoded); }
    //! The number under this key of the query; none when it is missing or no number.
    std::optional<qint64> number(const QString& key) const;
};

enum class Access { User, Anyone };

class Router {
public:
    template <class T, class Method>
    void get(const QString& path, T* object, Method method, Access access = Access::User) {
        add("GET", path, object, method, access);
    }
    template <class T, class Method>
    void post(const QString& path, T* object, Method method, Access access = Access::User) {
        add("POST", path, object, method, access);
    }
    template <class T, class Method>
    void put(const QString& path, T* object, Method method, Access access = Access::User) {
        add("PUT", path, object, method, access);
    }
    template <class T, class Method>
    void remove(const QString& path, T* object, Method method, Access access = Access::User) {
        add("DELETE", path, object, method, access);
    }

    //! The error code of unreadable bodies sent to the paths that start so; 0 elsewhere.
    void setBadRequestCode(const QString& path, int code) { m_badRequestCodes.append({path, code}); }
    //! Turns access tokens into user ids, 0 for one that isn't valid.
    void setLogin(std::function<int(const QByteArray& token)> login) { m_login = std::move(login); }

    //! Answers whatever comes; never throws.
    Reply handle(Call& call) const;

private:
    using Handler = std::function<Reply(const Call&)>;
    struct Route {
        QByteArray method;
        QStringList segments;
        Handler handler;
        Access access;
    };

    template <class T, class Method>
    void add(const char* method, const QString& path, T* object, Method member, Access access) {
        add(method, path, bind(object, member), access);
    }
    void add(const char* method, const QString& path, Handler handler, Access access);

    template <class T, class R, class C, class... Body>
    Handler bind(T* object, R (C::*member)(const Call&, Body...)) {
        return [=, this](const Call& call) {
            return reply<R>([&] { return (object->*member)(call, read<std::decay_t<Body>>(call)...); });
        };
    }
    template <class T, class R, class C, class... Body>
    Handler bind(T* object, R (C::*member)(const Call&, Body...) const) {
        return [=, this](const Call& call) {
            return reply<R>([&] { return (object->*member)(call, read<std::decay_t<Body>>(call)...); });
        };
    }

    template <class R, class F>
    static Reply reply(F&& answer) {
        if constexpr (std::is_void_v<R>) {
            answer();
            return Reply::empty();
        } else if constexpr (std::is_same_v<R, Reply>) {
            return answer();
        } else {
            return Reply::json(answer());
        }
    }

    template <class Body>
    Body read(const Call& call) const {
        if constexpr (requires(Body body) { body.has_value(); })
            if (call.body.isEmpty()) return {};
        auto body = Serializer::TryDeserialize<Body>(call.body);
        if (!body || !limits::enforce(*body)) refuseBody(call.path);
        return *std::move(body);
    }
    [[noreturn]] void refuseBody(const QString& path) const;

    QList<Route> m_routes;
    QList<std::pair<QString, int>> m_badRequestCodes;
    std::function<int(const QByteArray&)> m_login = [](const QByteArray&) { return 0; };
};

} // namespace platform

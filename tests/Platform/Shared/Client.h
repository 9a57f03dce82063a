#pragma once

#include "Core/Records/ObjectForSend.h"
#include "Core/Records/Serializer.h"
#include "platform/Platform.h"

#include <gtest/gtest.h>

#include <QHostAddress>

struct HttpAnswer {
    int status = 0; //!< 0: the connection ended without an answer
    QByteArray head;
    QByteArray body;

    template <class T>
    T as() const {
        EXPECT_EQ(status, 200) << body.toStdString();
        return Serializer::Deserialize<T>(body);
    }
    //! The server's code in an error's body.
    int code() const;
};

//! A user of the platform who speaks plain HTTP: one connection a request, no library of the app between.
class Client {
public:
    explicit Client(const platform::Platform& platform) : Client(platform.port()) {}
    explicit Client(quint16 port) : m_port(port) {}

    HttpAnswer get(const QString& path) const { return send("GET", path, {}); }
    HttpAnswer remove(const QString& path) const { return send("DELETE", path, {}); }
    HttpAnswer post(const QString& path, const QByteArray& body = {}) const {
        return send("POST", path, body);
    }
    HttpAnswer put(const QString& path, const QByteArray& body) const { return send("PUT", path, body); }
    HttpAnswer send(const QByteArray& method, const QString& path, const QByteArray& body,
                    const QByteArray& type = "application/json") const;

    //! Logs in as a device; gives the user's id.
    int logIn(const QByteArray& device);

    QByteArray token;
    QByteArray refreshToken;
    QHostAddress from; //!< of this machine; any of them when not set

private:
    quint16 m_port;
};

//! What tells the server that its message has come.
inline QString acknowledgementOf(const ObjectForSend& message) {
    ObjectForSend acknowledgement(message.todo);
    acknowledgement.requestIndex = message.requestIndex;
    acknowledgement.sendDateTime = message.sendDateTime;
    acknowledgement.receivedDateTime = message.sendDateTime;
    return acknowledgement.ToJson();
}

class PlatformTest : public testing::Test {
protected:
    platform::Settings settings{.console = [](const QString&) {}};
};

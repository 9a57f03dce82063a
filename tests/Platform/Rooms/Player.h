#pragma once

#include "Core/Records/Api/Auth.h"
#include "Core/Records/Message.h"
#include "Platform/Shared/Client.h"
#include "platform/World.h"

#include <gtest/gtest.h>

#include <QUrlQuery>

using TodoEnum = ObjectForSend::TodoEnum;
using namespace Qt::StringLiterals;

//! Somebody connected to a world on the test's own thread: what they are sent is there at once.
class Player final : public platform::SocketLink {
public:
    Player(platform::World& world, const QByteArray& device) : m_world(world) {
        platform::Call call{.method = "POST", .path = u"/api/v2/auth/authenticate"_s};
        call.contentType = "application/json";
        call.body = R"({"deviceGuid":")" + device + "\"}";
        const auto login = Serializer::Deserialize<LoginResponseV2>(world.server.routes.handle(call).body);
        id = login.userId;
        m_token = login.accessToken;
        connect();
    }
    ~Player() override { disconnect(); }

    void connect() {
        ObjectForSend login(TodoEnum::Authenticate);
        login.objectData.append(m_token);
        QUrlQuery query;
        query.addQueryItem(u"objectForSend"_s, QString::fromLatin1(QUrl::toPercentEncoding(login.ToJson())));
        QUrl url(u"ws://here/Echo"_s);
        url.setQuery(query);
        m_world.socket.enter(this, url);
    }
    void disconnect() { m_world.socket.leave(this); }

    //! Sends a request about a game, backgammon when nothing else is said.
    template <class... Payloads>
    void send(TodoEnum code, const Payloads&... payloads) {
        ObjectForSend message(code);
        message.state = {MessageCodes::locationOf(game, 1)};
        (message.addPayload(Serializer::Serialize(payloads), ObjectForSend::typeName<Payloads>()), ...);
        received.clear();
        m_world.socket.receive(this, message.ToJson());
    }
    ::Present place(int chair = 255) const {
        return {.RoomId = roomId(), .UserId = id, .ChairNumber = quint8(chair)};
    }
    void quickMatch(int chest = 1, bool isLottery = false) {
        send(TodoEnum::QuickMatchRequest, ::Room{.GameId = game, .ChestId = chest},
             ::Present{.UserId = id, .IsLottery = isLottery});
    }

    platform::Rooms::RoomPtr room() const { return m_world.hall.rooms.roomOf(id); }
    qint64 roomId() const { return room() ? room()->Id : 0; }
    std::shared_ptr<::Present> present() const { return room() ? platform::seats::of(*room(), id) : nullptr; }
    qint64 has(platform::Unit unit) { return m_world.wallet.amount(id, unit); }
    qint64 coins() { return has(platform::Unit::Coin); }

    //! The latest message of this code since the last request; null when none came.
    const ObjectForSend* last(TodoEnum code) const {
        const auto found = std::find_if(received.rbegin(), received.rend(),
                                        [&](const ObjectForSend& message) { return message.code() == code; });
        return found == received.rend() ? nullptr : &*found;
    }
    //! The status and title in the reply to this request: "200", "400 Room Is Full".
    std::string reply(TodoEnum code) const {
        const ObjectForSend* message = last(code);
        if (!message) return "none";
        if (!message->response) return "no response";
        return (QString::number(message->response->id) + u' ' + message->response->title)
            .trimmed()
            .toStdString();
    }
    template <class T>
    QList<T> listed(TodoEnum code, int payload) const {
        const ObjectForSend* message = last(code);
        return message && message->objectData.size() > payload
                   ? Serializer::Deserialize<QList<T>>(message->objectData[payload])
                   : QList<T>();
    }

    void send(const QString& text) override {
        auto message = Serializer::Deserialize<ObjectForSend>(text);
        if (message.isAcknowledgement()) return;
        m_unacknowledged.append(acknowledgementOf(message));
        received.push_back(std::move(message));
    }
    void end(const QString&) override { isEnded = true; }
    //! Messages are acknowledged later than they come, as over a real connection.
    void acknowledge() {
        for (const QString& text : std::exchange(m_unacknowledged, {}))
            m_world.socket.receive(this, text);
    }

    const QString& token() const { return m_token; }

    int id = 0;
    bool isEnded = false;
    int game = 7;
    std::vector<ObjectForSend> received;

private:
    platform::World& m_world;
    QString m_token;
    QStringList m_unacknowledged;
};

#pragma once

#include "Core/Records/GameResult.h"
#include "Core/Records/ObjectForSend.h"
#include "Core/Records/TurnObject.h"
#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>

#include <functional>
#include <stdexcept>

//! Base of the component that connects a game's table to the server. While it is enabled it is handed every
//! message, one a frame. Offline games disable it.
//!
//! Every message of a game carries the game's own record and a TurnObject; more may follow.
class GameNetwork : public host::SceneComponent {
    Q_OBJECT

public:
    using SceneComponent::SceneComponent;

    //! Takes the requests in place of the server, when the other side is in this process.
    std::function<void(const ObjectForSend&)> peer;

    //! Handles a message at once. One that turns out to be incomplete is handled up to there, and logged.
    void ProcessMessage(const ObjectForSend& message);

protected:
    using TodoEnum = ObjectForSend::TodoEnum;
    using StateEnum = ObjectForSend::StateEnum;

    //! What a handler throws at a value that is missing or makes no sense.
    class BadMessage : public std::runtime_error {
    public:
        using std::runtime_error::runtime_error;
    };
    template <class T>
    static const T& need(const std::optional<T>& value, const char* name) {
        if (!value) throw BadMessage(std::string("no ") + name);
        return *value;
    }
    static int needBetween(const std::optional<int>& value, int low, int high, const char* name) {
        if (need(value, name) < low || *value > high) throw BadMessage(std::string("wrong ") + name);
        return *value;
    }

    virtual void HandelData(const ObjectForSend& message) = 0;
    //! Whether the table still moves for the last message. The next one waits for that: what it asks for
    //! might get lost otherwise, when somebody plays fast or the connection stalls.
    virtual bool isBusy() const { return false; }
    //! The connection was away for long, and the server may have started anew meanwhile. A player who says once more
    //! that he is ready is told how the table stands, like somebody who comes late.
    virtual void askForState();
    void onCreated() override;
    void onShown() override;
    void onHidden() override;

    //! False, with a line in the log unless payloads are missing, when they cannot be read.
    template <class Action>
    static bool TryDeserializeGameAction(const ObjectForSend& packet, Action& action, TurnObject& turn) {
        if (packet.objectData.size() < 2) return false;
        try {
            action = Serializer::Deserialize<Action>(packet.objectData[0]);
            turn = Serializer::Deserialize<TurnObject>(packet.objectData[1]);
            return true;
        } catch (const std::exception& error) {
            logDeserializeError(packet, error);
            return false;
        }
    }
    //! Whether a message is about the room on the table.
    bool IsOwnRoom(const ObjectForSend& packet, qint64 roomId) const;

    //! To be called with a game's last message. Keeps the results that end it: the lobby shows them.
    QList<GameResult> takeResults(const ObjectForSend& message);

    //! Sends reliably.
    template <class... Payloads>
    void send(TodoEnum code, StateEnum state, const Payloads&... payloads) const {
        ObjectForSend message;
        message.todo = int(code);
        message.state = {int(state)};
        (message.addPayload(Serializer::Serialize(payloads), ObjectForSend::typeName<Payloads>()), ...);
        post(message);
    }

    //! Tells the server that the user sees the table.
    void sendReady(TodoEnum code, StateEnum state);

    void post(const ObjectForSend& message) const;

private:
    //! The connection is lost for good: nobody stays at a table where nothing moves any more.
    void onConnectionGivenUp();
    void onConnectionChanged();
    //! After a lost connection: goes on with the game, or leaves when the server no longer knows it.
    QCoro::Task<> findGame(double secondsAway);
    static void logDeserializeError(const ObjectForSend& packet, const std::exception& error);

    std::optional<std::pair<TodoEnum, StateEnum>> m_ready; //!< as it was last sent
    double m_awaySince = -1;                               //!< in monotonic seconds; negative with a connection
    bool m_isOver = false;
};

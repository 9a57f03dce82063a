#pragma once

#include "Core/Records/GameResult.h"
#include "Core/Records/ObjectForSend.h"
#include "Core/Records/TurnObject.h"
#include "Host/Scene/SceneComponent.h"

#include <QCoro/QCoroTask>

#include <QtQml/qqmlregistration.h>

#include <functional>
#include <stdexcept>

namespace Network {
struct ReliableDropReport;
}

//! Base of the component that connects a game's table to the server. While it is enabled it is handed every
//! message, one a frame. Offline games disable it.
//!
//! Every message of a game carries the game's own record and a TurnObject; more may follow.
class GameNetwork : public host::SceneComponent {
    Q_OBJECT
    QML_ANONYMOUS
    //! Why the game is over, where the score does not tell: somebody has left. Else empty.
    Q_PROPERTY(QString endReason MEMBER m_endReason NOTIFY over)

public:
    using SceneComponent::SceneComponent;

    //! Takes the requests in place of the server, when the other side is in this process.
    std::function<void(const ObjectForSend&)> peer;

    //! Handles a message at once. One that turns out to be incomplete is handled up to there, and logged.
    void ProcessMessage(const ObjectForSend& message);
    // The turn's time, as the server told it last
    int TimeToPlay = 0;                      //!< its length in milliseconds
    int ExtraTime = 0;                       //!< milliseconds before it begins to run out
    DateTime StartTime = DateTime::utcNow(); //!< on the server's clock

    //! Asks the server how the game stands, for players and watchers alike: the user has come back, or news
    //! or requests may have been lost.
    virtual void askForState() = 0;

signals:
    void over();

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
    //! Reads a message of the user's own room. False when it is none, or cannot be read.
    template <class Action>
    bool read(const ObjectForSend& message, Action& action, TurnObject& turn) {
        if (!TryDeserializeGameAction(message, action, turn)) return false;
        ExtraTime = turn.DelayStartTurn;
        return IsOwnRoom(message, action.RoomId);
    }
    void takeClock(const TurnObject& turn) {
        TimeToPlay = turn.LengthTurnMiliSeconds;
        StartTime = turn.StartTurnDateTime;
    }
    //! Whether the table still moves for the last message. The next one waits for that: what it asks for
    //! might get lost otherwise, when somebody plays fast or the connection stalls.
    virtual bool isBusy() const { return false; }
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

    enum class Ending { Played, Abandoned };
    //! To be called with a game's last message. Keeps the results that end it: the lobby shows them.
    QList<GameResult> takeResults(const ObjectForSend& message, Ending ending = Ending::Played);

    //! Sends reliably.
    template <class... Payloads>
    void send(TodoEnum code, StateEnum state, const Payloads&... payloads) const {
        post(envelope(code, state, payloads...));
    }

    //! Tells the server that the user sees the table. While the game runs the answer is its state.
    void sendReady(TodoEnum code, StateEnum state) const;

    void post(const ObjectForSend& message) const;

private:
    template <class... Payloads>
    static ObjectForSend envelope(TodoEnum code, StateEnum state, const Payloads&... payloads) {
        ObjectForSend message;
        message.todo = int(code);
        message.state = {int(state)};
        (message.addPayload(Serializer::Serialize(payloads), ObjectForSend::typeName<Payloads>()), ...);
        return message;
    }
    void onConnectionChanged();
    //! What the user wanted has not reached the server.
    void onRequestsLost(const Network::ReliableDropReport& report);
    //! After a lost connection: leaves when the server no longer knows the game.
    QCoro::Task<> findGame();
    static void logDeserializeError(const ObjectForSend& packet, const std::exception& error);

    QString m_endReason;
    double m_awaySince = -1; //!< in monotonic seconds; negative with a connection
    bool m_isOutdated =
        false; //!< requests were lost: the state is to be asked for once there is a connection
    bool m_isOver = false;
};

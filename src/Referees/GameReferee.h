#pragma once

#include "Core/Records/GameResult.h"
#include "Core/Records/ObjectForSend.h"
#include "Core/Records/RandomSource.h"
#include "Core/Records/Room.h"
#include "Core/Records/TurnObject.h"

#include <functional>
#include <map>

namespace referees {

//! A moment: `seconds` measure time and never go back, `date` is only told to clients.
struct Now {
    double seconds = 0;
    DateTime date;
};

//! Who sends something.
struct Sender {
    int user = 0;
    int chair = -1; //!< -1 for those who watch
    bool isSeated() const { return chair >= 0; }
};

//! What somebody may do in the room's voice.
struct VoiceRights {
    bool speaks = false, hears = false;
    bool operator==(const VoiceRights&) const = default;
};

//! What a referee needs of the room that it works for.
struct Table {
    std::shared_ptr<::Room> room; //!< with the seated presents; bots' users are of that type
    int turnLength = 30000;       //!< in milliseconds

    std::function<void(const ObjectForSend&)> tellAll; //!< players and watchers
    std::function<void(int user, const ObjectForSend&)> tell;
    //! Pays out the prizes and gives the results that end the game's last message. Called once; states are by
    //! chair.
    std::function<QList<GameResult>(const QList<GameResult::State>&)> settle;
    //! For games that say who may talk: from now on these users may do that, and others nothing. May be
    //! empty.
    std::function<void(const QString& phase, const std::map<int, VoiceRights>& users)> setVoice;
    //! Writes in the room's chat in the name of a bot, where there is a chat and somebody to read it. May be
    //! empty.
    std::function<void(int bot, const QString& text)> say;
};

//! Referees one game, from the start of its room's game to the results. It takes what players send, refuses
//! what the rules forbid, plays for bots and for players who let their time run out, and tells everyone what
//! happened. It knows nothing of connections: its room hands it messages and lets time pass.
//!
//! This base waits for the players, keeps the turn's time, and decides when somebody is to be played for. A
//! game says how it starts, what it does with requests, and how it plays for a seat.
class GameReferee {
public:
    using TodoEnum = ObjectForSend::TodoEnum;

    explicit GameReferee(Table table);
    virtual ~GameReferee() = default;

    //! A message of the game from somebody in the room. Seats are ready once they have sent the game's ready
    //! code; who sends it later has come back or watches, and is told how the game stands.
    void take(const Sender& from, const ObjectForSend& message);
    //! The player on a chair gives up.
    virtual void resign(int chair) = 0;
    //! Tells somebody who comes late how the game stands. Not called before the start or after the end.
    virtual void welcome(int user) = 0;
    //! The same at any time: who comes after the end gets the game's last message. Before the start there is
    //! nothing to tell.
    void tellHowItStands(int user);
    //! To be called several times a second.
    void advance(const Now& now);

    //! What the match counts for the player on a chair, or for their team; nothing in games without a score.
    virtual std::optional<int> score(int /*chair*/) const { return {}; }
    //! Whether somebody in the room may write to the others and show stickers now.
    virtual bool mayWrite(int /*user*/) const { return true; }
    bool isStarted() const { return m_isStarted; }
    bool isOver() const { return m_isOver; }
    //! Of the last turn given.
    const TurnObject& turn() const { return m_turn; }

protected:
    //! The code that says that a player sees the table.
    virtual TodoEnum readyCode() const = 0;
    //! The code by which tables of this game ask how it stands, if that is another.
    virtual TodoEnum questionCode() const { return readyCode(); }
    //! Whoever isn't ready after so many seconds is no longer waited for.
    virtual double patience() const { return 30; }
    //! A message from before the start, other than that code.
    virtual void early(const Sender& /*from*/, const ObjectForSend& /*message*/) {}
    //! All are ready, or have had their time to become it.
    virtual void start() = 0;
    //! A request during the game: `from` may be a watcher, and out of turn.
    virtual void request(const Sender& from, const ObjectForSend& message) = 0;
    //! One step for a chair that is to act: a bot's, or that of a player whose time is up. It ends by giving
    //! the next turn, or by letting the same one go on after a `pause`.
    virtual void playFor(int chair) = 0;
    //! For what else happens in time, before turns are looked at.
    virtual void onAdvance() {}

    // Turns

    //! Gives a chair its time, which begins to run out after `delay` milliseconds. Bots act a little later.
    void beginTurn(int chair, int delay = 0, std::optional<int> length = {});
    //! The bots' next step comes after what the clients need to show the last one.
    void pause(double seconds) { m_actsAt = m_now.seconds + seconds; }
    bool isTurnOf(int chair) const {
        return m_isStarted && !m_isOver && m_hasTurn && m_turn.chairNumber == chair;
    }
    //! The time of the player to move is up, and the server moves instead.
    bool playsForPlayer() const { return m_playsForPlayer; }
    bool isBot(int chair) const;
    const Now& now() const { return m_now; }

    // Messages

    //! Every message of a game carries the game's own record and the turn; `more` payloads may follow.
    template <class Record>
    ObjectForSend message(TodoEnum code, const Record& record) const {
        ObjectForSend result(code);
        result.addPayload(Serializer::Serialize(record), ObjectForSend::typeName<Record>());
        result.addPayload(Serializer::Serialize(m_turn), ObjectForSend::typeName<TurnObject>());
        return result;
    }
    template <class Record>
    void tellAll(TodoEnum code, const Record& record) const {
        m_table.tellAll(message(code, record));
    }
    template <class Record>
    void tell(int user, TodoEnum code, const Record& record) const {
        m_table.tell(user, message(code, record));
    }
    //! The game's record in a request; nothing when it cannot be read or is about another room.
    template <class Record>
    std::optional<Record> recordOf(const ObjectForSend& message) const {
        if (message.objectData.isEmpty()) return {};
        auto record = Serializer::TryDeserialize<Record>(message.objectData[0]);
        if (record && record->RoomId != m_table.room->Id) return {};
        return record;
    }

    //! Ends the game; the results go into its last message.
    QList<GameResult> finish(const QList<GameResult::State>& states);
    //! Tells that message to everyone, and later to those whose tables were not there yet.
    void tellLast(const ObjectForSend& message);
    //! Ends the game with its last message: record, turn, results.
    template <class Record>
    void end(TodoEnum code, const Record& record, const QList<GameResult::State>& states) {
        ObjectForSend last = message(code, record);
        last.addPayload(Serializer::Serialize(finish(states)), QStringLiteral("List"));
        tellLast(last);
    }

    // Games in which everybody plays alone, and may leave while the others go on

    //! A bot plays on for a chair whose player has given up. They have lost, however it does.
    void leaveToBot(int chair);
    //! Seats whose players have not given up.
    QList<int> remainingSeats() const;
    //! Ends the game with its last message; `ranking` are the chairs, the best first; those not named follow.
    template <class Record>
    void endRanked(TodoEnum code, const Record& record, const QList<int>& ranking) {
        ObjectForSend last = message(code, record);
        last.addPayload(Serializer::Serialize(finishRanked(ranking)), QStringLiteral("List"));
        tellLast(last);
    }

    //! By the room: the chair that starts, 0 without one.
    int starterChair() const;
    int seats() const { return int(m_seats.size()); }
    std::shared_ptr<::Present> presentOn(int chair) const;

    const Table m_table;

private:
    struct Seat {
        std::shared_ptr<::Present> present;
        bool isBot = false, isReady = false, hasLeft = false;
    };

    QList<GameResult> finishRanked(QList<int> ranking);

    std::map<int, Seat> m_seats; //!< by chair
    Now m_now;
    TurnObject m_turn;
    ObjectForSend m_last;   //!< once the game is over
    double m_deadline = -1; //!< of the turn, or for the players to get ready
    double m_actsAt = 0;    //!< the next step of a bot
    bool m_isStarted = false, m_isOver = false;
    bool m_hasTurn = false;
    bool m_playsForPlayer = false;
};

} // namespace referees

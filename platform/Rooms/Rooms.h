#pragma once

#include "platform/Accounts/Accounts.h"
#include "platform/Rooms/Seats.h"

#include <map>
#include <set>

namespace platform {

struct RoomsState {
    Q_GADGET
    FIELD(qint64, lastId) = 0; //!< of rooms and presents; never given twice, also after a restart
};

//! The rooms of all games and who is in them. A user is in one room at a time: whoever enters another leaves
//! the first. It knows the rules of sitting and leaving, and nothing of messages or money. What is not
//! allowed is refused, by a reason that the player's app may test.
class Rooms {
public:
    using RoomPtr = std::shared_ptr<::Room>;
    using PresentPtr = std::shared_ptr<::Present>;

    Rooms(Server& server, Accounts& accounts);

    //! Those that are not closed, by id.
    const std::map<qint64, RoomPtr>& all() const { return m_rooms; }
    //! Null for one that has closed.
    RoomPtr find(qint64 id) const;
    //! Where the user is, playing, waiting or watching; null for nowhere. The record tells who sits where.
    RoomPtr roomOf(int user) const;
    //! People, viewers included.
    QList<int> peopleIn(const ::Room& room) const;
    static bool isPerson(int user) { return user >= Accounts::FirstPerson; }

    //! Opens a room with these settings; its creator enters at once and is its admin.
    RoomPtr open(const ::Room& settings, int creator);
    PresentPtr enter(const RoomPtr& room, int user);
    //! Seated users may change their chair.
    void sit(const RoomPtr& room, int user, int chair);
    void stand(const RoomPtr& room, int user);
    void setReady(const RoomPtr& room, int user, bool isReady);
    //! Puts a bot on a chair, ready. One that sits here already is replaced by another.
    void seatBot(const RoomPtr& room, int chair, int wantedBot = 0);
    void removeBot(const RoomPtr& room, int chair);
    //! Takes the user out of their room. The admin's rights pass on; a room that is left to bots closes.
    //! Gives the present as it was left, null for who was nowhere.
    PresentPtr leave(int user);
    void start(const RoomPtr& room);
    void end(const RoomPtr& room);
    void close(const RoomPtr& room);

    //! Called after each change of who is in a room, where they sit or whether they are ready.
    void onSeatsChanged(std::function<void(const ::Room&)> listener) {
        m_seatsChanged.push_back(std::move(listener));
    }
    //! Called while the user is still there.
    void onLeaving(std::function<void(const RoomPtr&, const ::Present&)> listener) {
        m_leaving.push_back(std::move(listener));
    }
    void onClosed(std::function<void(const ::Room&)> listener) { m_closed.push_back(std::move(listener)); }

private:
    void changed(::Room& room);
    ::Present& seatedPlayer(const ::Room& room, int user) const;
    bool isDeserted(const ::Room& room) const;

    Server& m_server;
    Accounts& m_accounts;
    RoomsState m_state;
    std::map<qint64, RoomPtr> m_rooms;
    std::map<int, qint64> m_roomOf; //!< of users; bots play in many at once
    std::vector<std::function<void(const ::Room&)>> m_seatsChanged, m_closed;
    std::vector<std::function<void(const RoomPtr&, const ::Present&)>> m_leaving;
};

} // namespace platform

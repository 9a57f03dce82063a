#pragma once

#include "platform/Rooms/Matches.h"
#include "platform/Rooms/QuickMatches.h"
#include "platform/Rooms/Regulars.h"
#include "platform/Rooms/RoomRequests.h"
#include "platform/Rooms/RoomTalk.h"

#include <QTimer>

namespace platform {

//! Everything about playing together, and its time.
class Hall {
public:
    Hall(Server& server, SocketHub& hub, Accounts& accounts, Wallet& wallet, Games& games,
         Lotteries& lotteries, Friends& friends, Conversations& conversations, Stickers& stickers);

    //! Does what is due by the server's clock. Called by itself several times a second; tests that move the
    //! clock call it too.
    void advance();
    //! Whether the user has a seat in a match that runs.
    bool isPlaying(int user) const;

private:
    struct Absence {
        std::optional<double> since; //!< null for who is back
        double before = 0;           //!< seconds of earlier ones that still count
    };
    void takeOutAbsent();

    Server& m_server;
    std::map<int, Absence> m_absences; //!< of people who have lost their connection

public:
    Rooms rooms;
    Stakes stakes;
    RoomNews news;
    RoomRequests requests;
    QuickMatches quickMatches;
    RoomTalk talk;
    Matches matches;
    Regulars regulars;

private:
    QTimer m_timer;
};

} // namespace platform

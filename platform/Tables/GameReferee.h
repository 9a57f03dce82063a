#pragma once

#include "Core/Records/GameResult.h"
#include "Core/Records/ObjectForSend.h"
#include "Core/Records/Room.h"
#include "Core/Records/TurnObject.h"

#include <functional>

namespace platform {

//! What a referee needs of the room that it works for.
struct Table {
    std::shared_ptr<::Room> room; //!< with the seated presents; bots' users are of that type
    int turnLength = 30000;       //!< in milliseconds

    std::function<void(const ObjectForSend&)> tellAll; //!< players and watchers
    std::function<void(int user, const ObjectForSend&)> tell;
    //! Pays out the prizes and gives the results that end the game's last message. Called once; states are by
    //! chair.
    std::function<QList<GameResult>(const QList<GameResult::State>&)> settle;
};

//! Referees one game, from the start of its room's game to the results. It takes what players send, refuses
//! what the rules forbid, plays for bots and for players who let their time run out, and tells everyone what
//! happened. It knows nothing of connections: its room hands it messages and lets time pass.
class GameReferee {
public:
    explicit GameReferee(Table table) : m_table(std::move(table)) {}
    virtual ~GameReferee() = default;

    //! A message from the player on a chair.
    virtual void take(int chair, const ObjectForSend& message) = 0;
    //! The player gives up.
    virtual void resign(int chair) = 0;
    //! Tells somebody who comes late how the game stands.
    virtual void welcome(int user) = 0;
    //! To be called several times a second.
    virtual void advance(DateTime now) = 0;

    bool isOver() const { return m_isOver; }

protected:
    //! Ends the game; the results go into its last message.
    QList<GameResult> finish(const QList<GameResult::State>& states) {
        m_isOver = true;
        return m_table.settle ? m_table.settle(states) : QList<GameResult>();
    }

    const Table m_table;

private:
    bool m_isOver = false;
};

} // namespace platform

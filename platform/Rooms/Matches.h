#pragma once

#include "Core/Records/RandomSource.h"
#include "Referees/RefereedGame.h"
#include "platform/Rooms/RoomNews.h"
#include "platform/Rooms/RoomTalk.h"
#include "platform/Rooms/Stakes.h"

namespace platform {

//! Starts the games of rooms whose players are all ready, passes their messages to the referee, lets others
//! watch, and ends them.
class Matches {
public:
    Matches(Server& server, SocketHub& hub, Rooms& rooms, RoomNews& news, Stakes& stakes, RoomTalk& talk);

    void advance();

    //! Takes what referees decide about voice rooms.
    using VoiceRule =
        std::function<void(qint64 room, const QString& phase, const std::map<int, referees::VoiceRights>&)>;
    void onVoiceRule(VoiceRule set) { m_setVoice = std::move(set); }

private:
    struct Match {
        std::unique_ptr<referees::GameReferee> referee; //!< null: nobody knows the rules
        std::optional<double> closes;                   //!< after the end
        double nextStep = 0;                            //!< nobody sees the game: no need to hurry
        std::vector<std::pair<int, double>> newcomers;  //!< when to tell them how the game stands
    };

    //! Randomness that players can't foresee.
    class Dice final : public RandomSource {
    public:
        explicit Dice(QRandomGenerator& random) : m_random(random) {}
        int range(int low, int high) override { return high > low ? m_random.bounded(low, high) : low; }
        double unit() override { return m_random.generateDouble(); }

    private:
        QRandomGenerator& m_random;
    };

    void start(const Rooms::RoomPtr& room);
    referees::Table tableOf(const Rooms::RoomPtr& room);
    void take(const SocketCall& call);
    void step(const Rooms::RoomPtr& room, Match& match);
    void greetNewcomers(const ::Room& room, Match& match);
    //! To somebody who has lost earlier news: his room, and how the game stands.
    void tellAnew(int user);
    //! Into the presents: whoever comes back to the room is told.
    static void noteScores(const ::Room& room, const referees::GameReferee& referee);
    void playerLeaves(const Rooms::RoomPtr& room, const ::Present& present);

    void listRunning(const SocketCall& call);
    void watch(const SocketCall& call);

    Server& m_server;
    SocketHub& m_hub;
    Rooms& m_rooms;
    RoomNews& m_news;
    Stakes& m_stakes;
    RoomTalk& m_talk;
    Dice m_dice;
    VoiceRule m_setVoice;
    RateLimit m_playing{m_server.settings.gameMessages};
    std::map<qint64, Match> m_matches; //!< by room
    bool m_isLeft = false;             //!< a match that ends now was not played out: a player has left it
};

} // namespace platform

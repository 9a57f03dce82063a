#pragma once

#include "MafiaRequests.h"

#include <QHash>

#include <vector>

namespace gamelogic {

//! Plays an empty seat of a Mafia game with modest skill. It uses only what the person on that seat could
//! know: its own role, its companions if it is of the Mafia, what it has found out, and who was marked by
//! whom.
class MafiaSimplePlayer {
public:
    MafiaSimplePlayer(quint8 seat, Random& random) : m_seat(seat), m_random(random) {}

    //! The next thing it asks for in the present turn or phase; nothing when it has done all it wants.
    std::optional<MafiaMessage> Next(const MafiaLogicInterface& logic);
    //! Everything that the table is told.
    void Hear(const MafiaMessage& message);

private:
    using PlayerPtr = MafiaLogic::PlayerPtr;

    std::optional<MafiaMessage> talk(const MafiaLogic& game);
    std::optional<MafiaMessage> vote(const MafiaLogic& game);
    std::optional<MafiaMessage> actAtNight(const MafiaLogicInterface& logic);
    std::optional<quint8> nightTarget(const MafiaLogic& game);

    MafiaMessage request(MessageCodes::TodoEnum todo) const;
    bool chance(double probability) { return m_random.unit() < probability; }
    bool isCompanion(const Mafia_Player& player, const MafiaLogic& game) const;
    double suspicionOf(int seat) const { return seat < int(m_suspicion.size()) ? m_suspicion[seat] : 0; }
    void suspect(int seat, double howMuch);
    void hearOpinion(const QList<MafiaPlayerSnapshot>& seats, const MafiaPlayerSnapshot& marked);
    //! A random one of the living others that fits.
    template <class Fits>
    std::optional<quint8> pick(const MafiaLogic& game, Fits fits);

    const quint8 m_seat;
    Random& m_random;
    std::vector<double> m_suspicion; //!< by seat; 0: nothing known
    QList<quint8> m_examined;
    QList<quint8> m_marked;                  //!< in the present turn
    QHash<quint8, QList<quint8>> m_accusers; //!< by whom they were marked
    struct Moment {
        int day = -1;
        int phase = -1;
        int turn = -1;
        bool operator==(const Moment&) const = default;
    } m_moment;
    int m_done = 0; //!< in the present moment
};

} // namespace gamelogic

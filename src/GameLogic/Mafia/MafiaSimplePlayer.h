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
    //! Why it has put its last mark, in at most 30 letters. Only what all have seen, or a mere feeling: a
    //! better reason would give its role away.
    QString Reason();

private:
    using PlayerPtr = MafiaLogic::PlayerPtr;
    using PlayerTarget = Mafia_Player::PlayerTarget;
    struct Mark {
        quint8 seat = 255;
        PlayerTarget colour = PlayerTarget::none;
    };

    std::optional<MafiaMessage> talk(const MafiaLogic& game);
    std::optional<Mark> opinion(const MafiaLogic& game);
    std::optional<MafiaMessage> answerSpeaker(const MafiaLogic& game);
    std::optional<MafiaMessage> vote(const MafiaLogic& game);
    std::optional<MafiaMessage> actAtNight(const MafiaLogicInterface& logic);
    std::optional<quint8> nightTarget(const MafiaLogic& game);

    MafiaMessage request(MessageCodes::TodoEnum todo) const;
    bool chance(double probability) { return m_random.unit() < probability; }
    bool isBad(const MafiaLogic& game) const;
    bool isCompanion(const Mafia_Player& player, const MafiaLogic& game) const;
    double suspicionOf(int seat) const { return seat < int(m_suspicion.size()) ? m_suspicion[seat] : 0; }
    void suspect(int seat, double howMuch);
    void hearOpinion(const QList<MafiaPlayerSnapshot>& seats, const MafiaPlayerSnapshot& marked);
    void learnOfDead(quint8 seat, bool wasMafia);
    //! A random one of the living others that fits.
    template <class Fits>
    std::optional<quint8> pick(const MafiaLogic& game, Fits fits);
    //! The one among the living others that fits and is suspected most; chance decides between equals.
    template <class Fits>
    std::optional<quint8> mostSuspected(const MafiaLogic& game, Fits fits);

    const quint8 m_seat;
    Random& m_random;
    std::vector<double> m_suspicion; //!< by seat; 0: nothing known
    QList<quint8> m_examined;
    QList<quint8> m_marked;                  //!< in the present turn
    QHash<quint8, QList<quint8>> m_accusers; //!< by whom they were marked, the living
    QHash<quint8, PlayerTarget> m_aboutMe;   //!< the marks that it got, by the speaker
    QList<quint8> m_dead, m_executed;        //!< the latter since the last inquiry
    int m_deadMafia = 0;                     //!< by the last inquiry
    QHash<quint8, quint8> m_wronged;         //!< by seat, who was shot after it had accused them
    Mark m_mark;                             //!< its own last one
    std::optional<bool> m_agrees;            //!< with the speaker, until it has said so
    std::optional<quint8> m_suspect;         //!< for whom it votes in the present phase
    struct Moment {
        int day = -1;
        int phase = -1;
        int turn = -1;
        bool operator==(const Moment&) const = default;
    } m_moment;
    int m_done = 0; //!< in the present moment
};

} // namespace gamelogic

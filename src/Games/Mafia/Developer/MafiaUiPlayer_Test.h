#pragma once

#include "Games/Mafia/Seats/MafiaUIPlayer.h"

//! For developers: acts for one seat of the Mafia table that is open. The table's own host takes that; a
//! server knows who asks.
class MafiaUiPlayer_Test : public host::SceneComponent {
    Q_OBJECT
    QML_NAMED_ELEMENT(MafiaUiPlayerTest)
    // Counted from 1, as at the table
    Q_PROPERTY(int seat MEMBER m_seat)
    Q_PROPERTY(int target MEMBER m_target)

public:
    using SceneComponent::SceneComponent;

    Q_INVOKABLE void SendChallengeRequest();
    Q_INVOKABLE void SendVoteRequest();
    Q_INVOKABLE void SendNightTarget();

private:
    //! Null without a table.
    MafiaUIPlayer* player() const;
    quint8 TargetIndex() const { return quint8(m_target - 1); }

    int m_seat = 1, m_target = 2;
};

#pragma once

#include "Games/Kit/StartArrow.h"

class HokmePlayer;

//! The opening: an arrow turns and stops at the first king. It also names and crowns the king of every later
//! round, and opens the choice of the trump.
class HokmeTurnPanel : public StartArrow {
    Q_OBJECT
    QML_ELEMENT

public:
    explicit HokmeTurnPanel(QObject* parent = nullptr) : StartArrow(parent) { restTime = 2; }

    //! A round's king is known, and chooses.
    void NextMatchKing(bool OnKingLoose);
    void CrownKing();
    //! The next chair has the king.
    void indexPlus();

    HokmePlayer* King = nullptr;
    int Player_Index = 1; //!< the king's chair

protected:
    void onStarted() override;
    void onStopped() override { IndexPlus(); }
    void begin(int seat) override;

private:
    int firstKing() const;
    void IndexPlus();

    int m_currentRound = 0;
};

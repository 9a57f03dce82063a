#pragma once

#include "Games/Kit/TableWidget.h"

class MafiaUIPlayer;

//! The end: both sides with their players and roles, the winners above.
class MafiaUIVictoryPanel : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool mafiaWon MEMBER m_mafiaWon NOTIFY changed)
    //! The seats, as MafiaUIPlayer.
    Q_PROPERTY(QVariantList citizens MEMBER citizenBoard NOTIFY changed)
    Q_PROPERTY(QVariantList mafia MEMBER mafiaBoard NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Does nothing when there is no winner.
    void StartVictory(quint8 winnerTeam);
    //! Closes it; its next opening pops everything in anew.
    void reset() { object()->setActive(false); }
    Q_INVOKABLE void Exit();

private:
    bool m_mafiaWon = false;
    QVariantList citizenBoard, mafiaBoard;
};

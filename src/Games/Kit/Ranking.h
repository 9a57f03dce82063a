#pragma once

#include "Games/Kit/GameTable.h"

struct GameResult;

//! The end of a game in which everybody plays alone: the seats in the order of the result. Its view is a
//! RankingPage.
class Ranking : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! The winner first.
    Q_PROPERTY(QList<int> seats MEMBER seats NOTIFY changed)
    Q_PROPERTY(bool isLost MEMBER m_isLost NOTIFY changed)
    Q_PROPERTY(GameTable* table MEMBER table)

public:
    using TableWidget::TableWidget;

    //! Shows the panel; once a game, later calls do nothing. True when it has opened.
    bool Open(const QList<int>& ranking);
    Q_INVOKABLE void Leave();

    //! The seats by the results' standing priority, those without one first. Seats that no result names come
    //! last.
    static QList<int> order(QList<GameResult> results, const GameTable& table);

    QList<int> seats;
    GameTable* table = nullptr;

private:
    bool m_isLost = false;
};

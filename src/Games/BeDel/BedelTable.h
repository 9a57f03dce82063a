#pragma once

#include "Games/Kit/TableWidget.h"

#include <QVariantList>

//! The points of the BeDel table, and the end of the game.
class BedelTable : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! Players and points, the fewest first; empty until the game is over.
    Q_PROPERTY(QVariantList ranking MEMBER m_ranking NOTIFY changed)
    //! Nobody has fewer points than the user.
    Q_PROPERTY(bool won MEMBER m_isWon NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Shows the points and tricks of all seats.
    void UpdateScore();
    void ShowVictory();

private:
    QVariantList m_ranking;
    bool m_isWon = false;
};

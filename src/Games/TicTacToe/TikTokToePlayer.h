#pragma once

#include "GameLogic/TicTacToe/TikTokToeLogic.h"
#include "Games/Kit/TableWidget.h"

class TikTakToeItem;

//! One of the two players, with three marks.
class TikTokToePlayer : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! 0 plays O, 1 plays X.
    Q_PROPERTY(int seat MEMBER seat NOTIFY changed)
    Q_PROPERTY(int score MEMBER Score NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! The player's mark has come to lie on a cell. With more than three, the oldest leaves.
    void AddCell(int cellindex);
    //! After a mark was used: the next one is.
    void SetReadyItemForMove(int Itemindex);
    //! Lets the seat's bot move when it is to, after a moment.
    host::Routine PlayBot();
    //! All marks back into the hand.
    void TakeMarksBack(bool Moving);

    int seat = 0;
    int Score = 0;
    bool BotPower = false; //!< a bot plays here, and may now
    QList<int> playerCell; //!< where its marks lie, oldest first
    std::vector<TikTakToeItem*> items;
};

#pragma once

#include "Games/Kit/TableWidget.h"

#include <QStringList>

#include <vector>

class BedelCard;

//! Three cards go to another seat before a round.
class BedelRotationPlayersCard : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! The user is to choose.
    Q_PROPERTY(bool open MEMBER m_isOpen NOTIFY changed)
    //! Who gets the user's cards.
    Q_PROPERTY(int receiver MEMBER m_receiver NOTIFY changed)
    //! Pictures of the cards chosen so far.
    Q_PROPERTY(QStringList chosen READ chosen NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! The bots pass at once, then the user may.
    void Open();
    //! Chooses a card of the user's, or puts it back. The third one passes them all.
    void Choose(BedelCard& card);

private:
    //! Passes the cards of a seat. With the last ones the round opens.
    void SetRotationCards(const std::vector<int>& cards, int seat);
    QStringList chosen() const;

    std::vector<BedelCard*> m_chosen;
    int m_receiver = 0;
    bool m_isOpen = false;
};

#pragma once

#include "Games/Kit/TableWidget.h"

//! The bids before a round: every seat says in turn how many tricks it will win.
class SpadesCommitment : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! The user is asked.
    Q_PROPERTY(bool panel MEMBER m_isAsking NOTIFY changed)
    //! Not all seats have bid yet.
    Q_PROPERTY(bool open MEMBER m_isOpen NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Asks the next seat. Once all have bid, the first one leads.
    void NextPlayerCommitment();
    //! The user's bid.
    Q_INVOKABLE void playerbid(int value);

private:
    host::Routine bidOfBot(int seat);
    void take(int value);

    bool m_isAsking = false;
    bool m_isOpen = false;
};

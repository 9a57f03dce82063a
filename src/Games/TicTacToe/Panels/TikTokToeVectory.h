#pragma once

#include "Core/Records/User.h"
#include "Games/Kit/TableWidget.h"

//! Says who has won a round or the match; after the match it is the way back to the lobby.
class TikTokToeVectory : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! Who is in the picture: the user or, for those who watched, the winner.
    Q_PROPERTY(std::shared_ptr<User> face MEMBER m_face NOTIFY changed)
    Q_PROPERTY(QString title MEMBER StateText NOTIFY changed)
    //! The winner's seat.
    Q_PROPERTY(int winner MEMBER m_winner NOTIFY changed)
    Q_PROPERTY(bool isLost MEMBER m_isLost NOTIFY changed)
    //! The match is over, not only a round.
    Q_PROPERTY(bool isFinal MEMBER m_isFinal NOTIFY changed)

public:
    using TableWidget::TableWidget;
    //! `state` is the mark of the winner.
    void EndGameState(int state);
    Q_INVOKABLE void BackToVelk();

private:
    std::shared_ptr<User> m_face;
    QString StateText;
    int m_winner = -1;
    bool m_isLost = false, m_isFinal = false;
};

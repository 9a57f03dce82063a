#pragma once

#include "Core/Records/User.h"
#include "Games/Backgammon/backgamon_player.h"

//! The end of the game: winner, loser, and the way back to the lobby.
class backgamon_victory : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonVictory)
    //! Who is in the picture: the user or, for those who watched, the winner.
    Q_PROPERTY(std::shared_ptr<User> face MEMBER m_face NOTIFY changed)
    Q_PROPERTY(backgamon_player* winner MEMBER m_winner NOTIFY changed)
    //! The user has played, not watched.
    Q_PROPERTY(bool isOwnGame MEMBER m_isOwnGame NOTIFY changed)
    //! The user is the loser.
    Q_PROPERTY(bool isLost MEMBER m_isLost NOTIFY changed)

public:
    using TableWidget::TableWidget;
    //! Runs on another component: the panel is hidden until then.
    host::Routine fillVictoryPanelData(backgamon_player* Winner, backgamon_player* losser, double WaitTime);
    Q_INVOKABLE void Exit();

private:
    std::shared_ptr<User> m_face;
    backgamon_player* m_winner = nullptr;
    bool m_isOwnGame = false, m_isLost = false;
};

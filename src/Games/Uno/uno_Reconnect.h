#pragma once

#include <QList>

class uno_player;

//! Mends the hands where the screen and the server differ.
class uno_Reconnect {
public:
    //! Every hand, by seat.
    void UpdatePlayersCards(const QList<QList<int>>& PlayersCard);
    //! The same.
    void CheckAndReconnect(const QList<QList<int>>& PlayersCard) { UpdatePlayersCards(PlayersCard); }
    void UpdatePlayer(uno_player& player, const QList<int>& cards);
};

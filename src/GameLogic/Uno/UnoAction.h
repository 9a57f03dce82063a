#pragma once

#include "Core/Records/Field.h"

namespace gamelogic {

//! What every UNO message carries, in both directions. Cards are named by their place in the deck, seats by
//! their chair. Each message fills the members that it needs; those with a default are always sent.
struct UnoAction {
    Q_GADGET
public:
    using Hands = QList<QList<int>>;

    FIELD(qint64, Id) = 0; //!< the sender's present
    FIELD(qint64, RoomId) = 0;
    FIELD(int, UserId) = 0;
    FIELD(std::optional<quint8>, ChairNumber);
    FIELD(std::optional<int>, CardIndex);          //!< the card played
    FIELD(std::optional<int>, SelectedTableColor); //!< chosen for a wild card
    FIELD(std::optional<int>, Turn);
    FIELD(std::optional<int>, TableCard); //!< on top of the table
    FIELD(std::optional<int>, TableTakeCardValue);
    FIELD(std::optional<int>, FinishGame) = -1; //!< who has no card left
    FIELD(std::optional<int>, TableZarib);      //!< direction of play: 1 or -1
    FIELD(std::optional<bool>, ChangeColorPanel) = false;
    FIELD(QList<int>, PlayersSortingByWin);
    FIELD(QList<int>, PlayerTakeCardsOnTable); //!< just drawn; in a state message, as many as are owed
    FIELD(Hands, PlayersCard);
};

} // namespace gamelogic

#pragma once

#include "Games/Kit/Cards/GameCard.h"

//! A card of the Spades table. Its number is the same in the rules model.
class SpadesCard : public GameCard {
    Q_OBJECT
    QML_ELEMENT

public:
    using GameCard::GameCard;

    //! Plays it for its holder. Does nothing when the rules forbid it.
    void OnClick();
    //! Goes to its holder's place on the table, and no further.
    void Move();
};

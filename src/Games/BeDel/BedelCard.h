#pragma once

#include "Games/Kit/Cards/GameCard.h"

//! A card of the BeDel table. Its number is the same in the rules model.
class BedelCard : public GameCard {
    Q_OBJECT
    QML_ELEMENT

public:
    using GameCard::GameCard;

    //! Plays it for its holder, or chooses it to be passed. Does nothing when the rules forbid it.
    void OnClick();
};

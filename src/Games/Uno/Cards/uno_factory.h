#pragma once

#include "Games/Kit/Cards/CardDeck.h"

//! Makes the deck, and takes cards back into it.
class uno_factory : public CardDeck {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoFactory)

public:
    using CardDeck::CardDeck;

    //! Makes the deck, the first time that it is wanted, and puts all of it into the draw pile.
    void StartWithMore4User();
};

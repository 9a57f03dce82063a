#pragma once

#include "GameLogic/Uno/LogicUnoModes.h"
#include "Games/Kit/Cards/GameCard.h"

class uno_player;

//! A card of the UNO table; its number is the same in the rules model and in messages.
//!
//! Online a played card only moves once the server has confirmed it.
class uno_card : public GameCard {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoCard)
    //! The colour chosen for a played wild card: yellow, blue, red, green; -1 shows none.
    Q_PROPERTY(int colorIcon MEMBER ColorIcon NOTIFY changed)

public:
    using Modes = gamelogic::LogicUnoModes;
    using GameCard::GameCard;

    Modes::CardColor color() const { return Modes::ColorOf(number); }
    int value() const { return Modes::ValueOf(number); }
    Modes::CardAbility ability() const { return Modes::AbilityOf(value()); }
    bool isWild() const { return Modes::IsWild(ability()); }
    //! Its picture.
    static QString FaceOf(int number);

    //! Plays the card, for its seat or, as the start card, for nobody.
    void MoveCard(bool IsPlayerAct = false);
    //! Carries it to the table, which takes it there.
    void MoveCardToTable(bool IsPlayerAct = false);
    void CardActive(bool activity);
    //! Other numbers than those of `colorIcon` change nothing, and only wild cards show one.
    void ShowColorIcon(int color);

    uno_player* myPlayer = nullptr; //!< who holds it; none in a pile
    bool active = false;            //!< may be played now
    int ColorIcon = -1;
};

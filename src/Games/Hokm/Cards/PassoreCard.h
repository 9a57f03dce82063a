#pragma once

#include "GameLogic/Hokm/HokmeLogicCard.h"
#include "Games/Kit/Cards/GameCard.h"

class HokmePlayer;

//! A card of the Hokm table. Its number is the same in the rules model and in messages.
//!
//! A tap lifts it, a second one plays it. Online it is only sent then, and flies once the server has
//! confirmed it.
class PassoreCard : public GameCard {
    Q_OBJECT
    QML_ELEMENT

public:
    using CardMode = gamelogic::HokmeCardMode;
    using GameCard::GameCard;

    void OnClick();
    //! Lifts it as the card to be played, or only takes away the place that waits for one.
    void ReadytoMove(bool active);
    //! Flies to its seat's place on the table or, with `SitAndWork`, has landed there.
    void Move(bool SitAndWork = false);
    //! The sound of a card on the table: it may cut with a trump.
    void cardmedia();
    //! Plays it: offline it flies, and the rules model hears of it a little later.
    void Play();

    CardMode mode = CardMode::none;
    int Cardvalue = 0; //!< 1 for the two up to 13 for the ace
    int Score = 0;     //!< its strength in this round
    bool isactive = false;
    bool isBroadCast = false;   //!< the server has confirmed it as played
    bool SetCardOnHand = false; //!< dealt
    HokmePlayer* Myplayer = nullptr;

private:
    host::Routine Wait(double time);
};

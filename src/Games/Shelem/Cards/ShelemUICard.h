#pragma once

#include "GameLogic/Shelem/ShelemCard.h"
#include "Games/Kit/Cards/GameCard.h"

class ShelemUIPlayer;

//! A card on the Shelem table. Its number is the card's id in messages.
class ShelemUICard : public GameCard {
    Q_OBJECT
    QML_ELEMENT

public:
    using CardType = gamelogic::ShelemCard::CardType;
    using Position = gamelogic::ShelemCard::Position;
    using GameCard::GameCard;

    //! Whether it takes part in the running turn; one that may not be played is veiled.
    void ChangeCardActivity(bool active) {
        IsActive = active;
        set(veiled, !active);
    }
    void ResetActivity() {
        IsActive = false;
        set(veiled, false);
    }

    CardType type = CardType::None;
    int basicRank = 0;
    Position position = Position::InStorage;
    ShelemUIPlayer* player = nullptr; //!< the seat that holds it
    bool IsActive = false;
};

#pragma once

#include "LogicUnoCard.h"

#include <memory>
#include <vector>

namespace gamelogic {

class LogicPlyerBot;
class UnoLogic;

//! A seat and its hand.
class LogicUnoPlayer {
public:
    LogicUnoPlayer(UnoLogic& head, int index);
    ~LogicUnoPlayer();

    void AddCard(LogicUnoCard* card);
    void RemoveCard(LogicUnoCard* card);
    //! Marks the cards that may be played on the table as it is, or none.
    void SetCardsActivities(bool active = true);
    void StartTurn();

    UnoLogic& head;
    std::unique_ptr<LogicPlyerBot> bot;
    bool IsPlayerTakeCard = false; //!< has drawn in this turn
    int index;
    int cardAccessCount = 0; //!< how many cards may be played now
    std::vector<LogicUnoCard*> cards;
    std::vector<LogicUnoCard*> accessCards;
};

} // namespace gamelogic

#pragma once

#include "GameLogic/Shelem/ShelemAction.h"
#include "Games/Kit/TableWidget.h"
#include "Games/Shelem/Cards/ShelemUICard.h"

class CardTrick;

//! The middle of the Shelem table: the open trick and the trump.
class ShelemUITable : public TableWidget {
    Q_OBJECT
    QML_ELEMENT

public:
    using CardType = ShelemUICard::CardType;
    using TableWidget::TableWidget;

    //! The user plays a card: it goes to its place, and to the server.
    void PlayClicked(ShelemUICard* card);
    //! A card that the server has accepted comes to lie on the table; `action` follows after the wait.
    host::Routine SitCardOnTable(ShelemUICard* card, double waitTime, std::function<void()> action);
    //! The winner of a trick, or the king of his discards, gets the cards; `action` follows.
    void SetMatchWinner(const gamelogic::ShelemMatch& match, std::function<void()> action = {});
    void RefreshTable(const gamelogic::ShelemMatch& logicMatch) { currentMatch = logicMatch; }
    //! They are out of sight until the next deal.
    void AddCardsToUsedStorage(const std::vector<ShelemUICard*>& cardsPlayed);
    void ResetRound();

    CardTrick* trick = nullptr;
    std::vector<ShelemUICard*> extraCards; //!< the round's six that were left over
    std::vector<ShelemUICard*> tableCards; //!< of the open trick, in the order of play
    CardType hokme = CardType::None;       //!< trump
    gamelogic::ShelemMatch currentMatch;   //!< the open trick as the server told it last

private:
    void SendCardToLogic(int actorId, ShelemUICard* card);
    void MoveToTable(ShelemUICard* card);
    void PlaySound(const ShelemUICard& card) const;
};

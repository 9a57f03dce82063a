#pragma once

#include "Games/Kit/Cards/CardDeck.h"
#include "Games/Kit/ChosenRandom.h"
#include "Games/Kit/GameTable.h"

class CardTrick;
class TrickSeat;

//! Base of the tables where the user plays tricks with the whole French deck against three bots. Seats are
//! numbered from the user's, 0. What may be played, and who wins, is up to the game.
class TrickTable : public GameTable {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("each game has its own")

public:
    using GameTable::GameTable;

    //! A card flies from its hand to its seat's place on the table, and the seat's turn is over.
    void PutOnTable(GameCard& card, TrickSeat& seat);
    //! Leaves a full trick on the table for a while, then gives it to its winner. `taken` follows.
    void TakeTrick(int winner, std::function<void()> taken);
    //! All cards back into the deck.
    void RestartCards();
    //! Adds both to the end of the deck. No rules deal them.
    void CreateJokers();
    //! Ends all turns but that of one seat.
    void StopOthers(int turn);

    std::vector<GameCard*> CardsOf(const std::vector<int>& numbers) const;

    std::vector<TrickSeat*> seats;
    std::vector<GameCard*> deck; //!< by number: hearts, clubs, diamonds, spades, each from the two to the ace
    CardTrick* trick = nullptr;
    ChosenRandom random; //!< of the rules and the bots

protected:
    //! To be called first. False, with a way back, when the table cannot be played at.
    template <class Card>
    bool setUp() {
        if (!findParts()) return false;
        for (Card* card : m_creator->CreateCards<Card>())
            deck.push_back(card);
        return finishSetUp();
    }
    //! A tap on a card of the user's hand, or a drop on the table.
    virtual void OnClick(GameCard& card) = 0;

private:
    bool findParts();
    bool finishSetUp();
    host::Routine takeTrick(int winner, std::function<void()> taken);

    CardDeck* m_creator = nullptr;
    host::AudioClipPtr m_cardSound, m_liftSound, m_trickSound;
};

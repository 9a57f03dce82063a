#pragma once

#include <QtGlobal>

#include <vector>

namespace gamelogic {

class ShelemPlayer;

//! One of the 54 cards. Its `id` is suit × 13 + (rank − 2); 52 is the black joker, 53 the red one.
struct ShelemCard {
    enum class CardType : quint8 { Hearts = 0, Clubs, Diamonds, Spades, Joker, None };
    // clang-format off
    enum class Rank : quint8 {
        Two = 2, Three, Four, Five, Six, Seven, Eight, Nine, Ten, Jack, Queen, King, Ace,
        BlackJoker = 150, RedJoker = 160
    };
    // clang-format on
    enum class Position : quint8 { InStorage = 0, InKingsSixExtraCards, InPlayersHand, OnTable, InUsedCards };

    static constexpr int Count = 54;
    static constexpr bool isSuit(CardType type) { return type <= CardType::Spades; }

    //! All cards, each at the index of its id.
    static std::vector<ShelemCard> CreateDeck();

    ShelemCard(CardType type, Rank basicRank, quint8 id);

    //! A card of the suit that has become trump.
    void BecomingHokm();
    void MoveToPlayerHand(ShelemPlayer* owner);
    //! Back into the deck, with its plain rank.
    void Reset();

    quint8 id;
    CardType type;
    Rank basicRank;
    Position position = Position::InStorage;
    int rank;              //!< strength in a trick: trump stands above every plain card, jokers above all
    bool IsHokm;           //!< jokers always are
    quint8 score;          //!< points for whoever wins it
    bool IsActive = false; //!< may be played in the running turn
    ShelemPlayer* player = nullptr;
};

} // namespace gamelogic

#pragma once

#include <QObject>

namespace gamelogic {

//! What UNO cards are. The numbers are those of the wire.
struct LogicUnoModes {
    Q_GADGET
public:
    enum class CardColor : int { Yellow = 0, Blue = 1, Red = 2, Green = 3, All = 4 }; //!< All: the wild cards
    Q_ENUM(CardColor)
    enum class CardAbility : int {
        none = 0,
        ReturnTurn = 10,              //!< turns the direction of play round
        DeletNextTurn = 11,           //!< skips the next seat
        Take2Card = 12,               //!< the next seat owes two draws
        ChangeColor = 13,             //!< wild
        Take4CardAndChangeColor = 14, //!< wild, and the next seat owes four draws
    };
    Q_ENUM(CardAbility)
    enum class CardState : int { none = 0, InPlayerHand = 1, InStorageCards = 2, InUsedCards = 3 };
    Q_ENUM(CardState)

    static constexpr int DeckSize = 104;
    static constexpr int MaximumPlayers = 8;

    static constexpr bool IsCard(int index) { return index >= 0 && index < DeckSize; }
    static constexpr bool IsColor(int color) { return color >= 0 && color < int(CardColor::All); }

    //! Colour and value of a card by its place in the deck: first every colour from 0 to 12, then every
    //! colour from 1 to 12, then two wild cards and two that also cost four draws.
    static constexpr CardColor ColorOf(int index) {
        return CardColor(index < 52 ? index / 13 : index < 100 ? (index - 52) / 12 : int(CardColor::All));
    }
    static constexpr int ValueOf(int index) {
        return index < 52 ? index % 13 : index < 100 ? (index - 52) % 12 + 1 : index < 102 ? 13 : 14;
    }
    static constexpr CardAbility AbilityOf(int value) {
        return value > 9 ? CardAbility(value) : CardAbility::none;
    }
    static constexpr bool IsWild(CardAbility ability) {
        return ability == CardAbility::ChangeColor || ability == CardAbility::Take4CardAndChangeColor;
    }

    //! Whether a card may be played on a table that shows `tableValue` and `tableColor` while the player owes
    //! `owed` draws. Owed draws can only be passed on: with a card of the same kind, or the stronger one.
    static constexpr bool Follows(CardColor color, int value, CardColor tableColor, int tableValue,
                                  int owed) {
        const CardAbility ability = AbilityOf(value);
        if (owed == 0) return value == tableValue || color == tableColor || IsWild(ability);
        switch (AbilityOf(tableValue)) {
        case CardAbility::Take2Card:
            return ability == CardAbility::Take2Card || ability == CardAbility::Take4CardAndChangeColor;
        case CardAbility::Take4CardAndChangeColor:
            return ability == CardAbility::Take4CardAndChangeColor;
        default:
            return false;
        }
    }
};

} // namespace gamelogic

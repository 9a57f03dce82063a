#pragma once

#include "Games/Kit/Cards/CardHand.h"

#include <QQuickItem>

#include <map>
#include <optional>

//! A user's hand whose cards move by themselves, as when a turn begins: people still tap where a card had
//! just lain.
class MovingRow {
public:
    explicit MovingRow(const CardHand& hand) : m_hand(hand) {}

    //! While the row rests.
    void note() {
        m_before.clear();
        for (const GameCard* card : m_hand.cards())
            m_before[card] = card->Pose().middle.x();
    }

    struct Spot {
        GameCard* meant; //!< lay there before
        GameCard* there; //!< will lie there
        QPointF point;   //!< in the scene
    };
    //! A spot whose two cards suit the test.
    template <class Suits>
    std::optional<Spot> find(Suits&& suits) const {
        const auto before = [this](const GameCard* card) {
            const auto known = m_before.find(card);
            return known == m_before.end() ? -1e9 : known->second;
        };
        const auto after = [this](const GameCard* card) { return m_hand.PoseOf(card).middle.x(); };
        for (double x = 0; x < 1080; x += 10)
            if (GameCard* meant = cardAt(x, before), *there = cardAt(x, after);
                meant && there && suits(meant, there))
                return Spot{meant, there,
                            there->object()->parentItem()->mapToScene({x, there->Pose().middle.y()})};
        return {};
    }

private:
    //! Each card lies above the one before. Null at an edge, which a tap may miss.
    template <class Middle>
    GameCard* cardAt(double x, Middle&& middleOf) const {
        GameCard* found = nullptr;
        for (GameCard* card : m_hand.cards()) {
            const double half = m_hand.object()->scale() * card->object()->width() / 2;
            const double way = std::abs(x - middleOf(card)) - half;
            if (way < 5) found = way < -5 ? card : nullptr;
        }
        return found;
    }

    const CardHand& m_hand;
    std::map<const GameCard*, double> m_before;
};

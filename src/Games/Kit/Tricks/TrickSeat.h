#pragma once

#include "Games/Kit/TableWidget.h"

#include <vector>

class CardHand;
class GameCard;

//! A seat of a `TrickTable`: its hand, and the time of its turn.
class TrickSeat : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! 0 is the user; play goes on to the right.
    Q_PROPERTY(int place MEMBER index NOTIFY placed)
    //! Share of the turn's time that is left; below 0 it is not this seat's turn.
    Q_PROPERTY(double turn READ turn NOTIFY turnChanged)
    Q_PROPERTY(bool crowned MEMBER Crown NOTIFY changed)

public:
    using TableWidget::TableWidget;

    bool isOwn() const { return index == 0; }
    //! Its turn begins. In the user's hand all cards but the playable ones get a veil.
    void BeginTurn(const std::vector<int>& playable);
    //! Its turn is over: nothing in its hand may be played.
    void ResetCardsActivity();
    void ResetTime() { m_time = 1; }
    bool MayPlay(const GameCard* card) const;
    double turn() const;

    //! Holds exactly these cards from now on. The user sees cards come and go; those of others lie unseen
    //! under their faces.
    void Take(const std::vector<GameCard*>& cards);
    //! Groups the suits, and puts the strongest card of each first.
    void SortingCards();

    CardHand* hand = nullptr;
    int index = 0;
    bool Crown = false;
    bool isused = true; //!< it has played, or it is not its turn

signals:
    void placed();
    //! Apart from `changed`, since the time runs all the while.
    void turnChanged();
    //! The time of its turn has run out, and begins again.
    void timeUp();

protected:
    void onFixedStep() override;

private:
    void hide(GameCard* card);

    std::vector<int> m_playable;
    double m_time = 1;
};

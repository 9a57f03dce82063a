#pragma once

#include "Games/Kit/Cards/CardHand.h"
#include "Games/Shelem/Cards/ShelemUICard.h"

//! Where the king exchanges cards: six places, whose cards he lays aside. A tap moves a card between them and
//! his hand.
class ShelemUIRemoveExtraCards : public CardHand {
    Q_OBJECT
    QML_ELEMENT
    //! The middles of the six places, in the coordinates of its object.
    Q_PROPERTY(QVariantList places MEMBER cardsPlaces)
    //! Where the six cards that were left over come from, and where they show themselves first.
    Q_PROPERTY(QPointF firstPlace MEMBER firstParentStartPosition)
    Q_PROPERTY(QPointF shownPlace MEMBER firstCardsMovePosition)
    //! Of the cards that lie there.
    Q_PROPERTY(double cardSize MEMBER cardSize CONSTANT)
    //! All places are filled, and the cards lie still.
    Q_PROPERTY(bool canFinish MEMBER doneButton NOTIFY changed)

public:
    using CardHand::CardHand;

    void StartRemoveExtraCards(const std::vector<ShelemUICard*>& Cards);
    //! From the hand; not when all places are taken.
    void AddCard(ShelemUICard* card);
    //! Back into the hand.
    void RemoveCard(ShelemUICard* card);
    Q_INVOKABLE void SendExtraToServer();
    //! The time is up: places that are still empty are filled with cards that were left over.
    void SendWhatLiesAside();
    //! Shows what the server has laid aside, in place of the user's choice. False when nothing had to move.
    bool RefreshCards(const std::vector<ShelemUICard*>& newCards);
    void Close();
    void ResetRound();

    CardPose PoseOf(const GameCard* card) const override;

protected:
    void onFrame() override;

private:
    static constexpr int Places = 6;

    host::Routine PlayIntro();
    CardPose stackAt(const GameCard* card, QPointF point, double size) const;

    QVariantList cardsPlaces;
    QPointF firstParentStartPosition, firstCardsMovePosition;
    double cardSize = 0.8;
    bool doneButton = false;
    bool m_isOpening = false;
};

#pragma once

#include "Games/Kit/TableWidget.h"
#include "Games/Kit/TurnClock.h"

#include <QList>

class CardHand;
class PassoreCard;

//! A seat of the Hokm table with its hand. It knows which cards may be played, and shows whose turn it is,
//! who is king, the trump, and the tricks that its team has taken.
class HokmePlayer : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! Where it is on the screen: 0 is the lower end, play goes on to the right.
    Q_PROPERTY(int place MEMBER place)
    Q_PROPERTY(int chair MEMBER index NOTIFY changed)
    Q_PROPERTY(bool glows MEMBER Glow NOTIFY changed)
    //! How far the glow has come, from 0 to 1.
    Q_PROPERTY(double light MEMBER m_light NOTIFY changed)
    Q_PROPERTY(bool crowned MEMBER Crown NOTIFY changed)
    //! 0 to 3 a suit, 4 Saras, 5 Naras; -1 for none.
    Q_PROPERTY(int trumpIcon MEMBER HokmeIcon NOTIFY changed)
    Q_PROPERTY(int tricks MEMBER Dasts NOTIFY changed)
    //! Share of the turn's time that is left; below 0 there is no clock.
    Q_PROPERTY(double time READ time NOTIFY changed)

public:
    using TableWidget::TableWidget;

    //! Its turn begins.
    void move();
    //! Its turn is over: nothing in its hand may be played.
    void ResetCardsActivity();
    //! Marks the cards that may be played: by the rules model offline, online those that follow suit.
    void checkMove();
    void blockUselesCards();
    //! Takes the veil off every card, playable or not.
    void UnBlocked();

    //! Suits in a circle with the trump last, each from the weakest to the strongest card.
    void SortingCardOnHandsPoints(bool PlayCardsSounds = true, double seconds = 0.3);
    //! Takes cards that were dealt; those it holds already stay.
    void Take(const QList<int>& cards);
    //! Holds exactly these cards from now on.
    void CheckCardsOnHand(const QList<int>& cards_listindex);

    //! The glow comes, or goes, softly.
    void GlowActivity(bool enabled);
    void SetHokmeIcon(int number, bool activity = true);
    void HideHokmeIcon() { set(HokmeIcon, -1); }
    void Setdast(int dastvalue) { set(Dasts, dastvalue); }
    void StartTimer(DateTime begin, int milliseconds);

    double time() const { return m_clock.isRunning() ? m_clock.fraction() : -1; }
    std::vector<PassoreCard*> Cards() const;

    CardHand* hand = nullptr;
    int place = 0;
    int index = 0;      //!< its chair
    bool isused = true; //!< it has played, or it is not its turn
    bool Glow = false, Crown = false;
    int HokmeIcon = -1;
    int Dasts = 0;

protected:
    void onFixedStep() override;

private:
    bool isOwn() const;

    TurnClock m_clock;
    double m_light = 0;
};

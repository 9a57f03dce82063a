#pragma once

#include "Games/Kit/Cards/CardHand.h"
#include "Games/Uno/Cards/uno_card.h"

#include "Host/Frame/Routine.h"
#include "Host/Motion/Tween.h"

#include <vector>

//! A seat with its cards and, offline, the bot that plays for it. The user's seat has a hand that shows them;
//! at the others a number does.
class uno_player : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoPlayer)
    //! Where it is on the screen; 0 is the lower end.
    Q_PROPERTY(int place MEMBER place)
    Q_PROPERTY(int seat MEMBER index NOTIFY changed)
    Q_PROPERTY(int cardCount READ cardCount NOTIFY changed)
    Q_PROPERTY(bool glows MEMBER Glow NOTIFY changed)
    //! Pops up over the seat: "reverse", "skip" or "uno".
    Q_PROPERTY(QString effect MEMBER m_effect NOTIFY changed)
    Q_PROPERTY(double effectSize MEMBER m_effectSize NOTIFY changed)
    //! Where its cards come from and go to, as a point of its object.
    Q_PROPERTY(QPointF cardsPlace MEMBER CardsPlace)
    Q_PROPERTY(CardHand* hand MEMBER hand)

public:
    using Modes = gamelogic::LogicUnoModes;
    using TableWidget::TableWidget;

    //! The user's own.
    bool isOwn() const;

    //! Begins or ends its turn.
    void StartTurn(bool mode);
    //! Finds out which cards may be played on the table as it is, or makes all of them unplayable.
    void SetCardsActivity(bool active = true);

    //! Takes a card that nobody holds and no pile has.
    void Own(uno_card& card);
    void RemoveCard(uno_card* card);
    //! A card leaves for the table: the row closes behind it. It is the seat's until it has arrived.
    void LetGo(uno_card& card);
    //! The table has not taken it.
    void TakeBack(uno_card& card);
    //! Cards come one after the other.
    host::Routine Receive(std::vector<uno_card*> drawn);
    //! All its cards lie where they belong, in their order.
    void ShowHand();
    //! The row in its order: by colour, then by value.
    void SortingCardOnHandsPoints();

    //! Lets a picture pop up over the seat, in place of the one before.
    void SetEffect(const QString& image, host::Ease ease = host::Ease::OutExpo);

    //! Plays for a bot.
    host::Routine PickRandomCard();
    Modes::CardColor BotPickColor() const;
    QList<int> GetCardsIndex() const;

    int index = -1; //!< the seat
    int place = 0;
    std::vector<uno_card*> cards;       //!< in the order in which they came
    std::vector<uno_card*> accessCards; //!< those that may be played in this turn
    CardHand* hand = nullptr;
    QPointF CardsPlace;
    bool Glow = false;

protected:
    void onCreated() override;

private:
    int cardCount() const { return int(cards.size()); }
    //! At a seat that shows no hand.
    CardPose heldPose(const uno_card& card) const;
    void hide(uno_card& card, double seconds);

    QString m_effect;
    double m_effectSize = 0;
    host::TweenHandle m_effectRun;
};

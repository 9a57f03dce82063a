#pragma once

#include "Games/Kit/TableWidget.h"
#include "Games/Uno/Cards/uno_card.h"

#include "Host/Frame/Routine.h"

#include <vector>

//! The middle of the table: the played pile, the draw pile, the direction of play and the colour to follow.
//!
//! Offline the rules model is asked first; online everything here was confirmed by the server.
class uno_table : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(UnoTable)
    //! The colour to follow: yellow, blue, red, green; 4 while a wild card waits for its colour.
    Q_PROPERTY(int color READ color NOTIFY changed)
    //! 1 when play goes on to the right, -1 to the left, and in between while it turns round.
    Q_PROPERTY(double way MEMBER m_way NOTIFY changed)
    //! Cards left to draw.
    Q_PROPERTY(int stored READ stored NOTIFY changed)
    //! The user can do nothing but draw.
    Q_PROPERTY(bool mustDraw MEMBER m_mustDraw NOTIFY changed)
    //! The user's wild card that waits for its colour; empty for none.
    Q_PROPERTY(QString askingFace MEMBER m_askingFace NOTIFY changed)
    //! Where the played cards lie, as points of the table's object, and their size.
    Q_PROPERTY(QPointF cardPlace MEMBER CardPlace)
    Q_PROPERTY(double cardSize MEMBER cardSize)

public:
    using Modes = gamelogic::LogicUnoModes;
    using TableWidget::TableWidget;

    uno_card* Top() const { return tableCards.empty() ? nullptr : tableCards.back(); }

    //! Takes a card that has reached the table, and does what it does. False when the rules model refuses it:
    //! then it goes back to its hand.
    bool SendCardOnTable(uno_card* card, bool IsPlayerMove = false);
    void UseCardAbility(Modes::CardAbility ability);
    //! "R", "Y", "G" or "B", for the wild card that waits for it.
    Q_INVOKABLE void ChangeTableColor(const QString& color);
    //! A seat asks to draw; the user by a touch of the pile.
    Q_INVOKABLE void PlayerTakeCard(int index);
    //! Moves drawn cards to the seat on turn, and goes on to the next one.
    void SenCard_FromStorageToPlayer(const QList<int>& cardsindexes);
    //! Puts the played cards back into the draw pile, all but the top one.
    void BorZadan();
    void TakeCardAmimationActivity(bool active) { set(m_mustDraw, active); }

    //! Asks the user for the colour of a wild card.
    void AskForColor(const uno_card* card);
    void CloseColorPanel() { set(m_askingFace, QString()); }
    //! Lets a card fly to the table.
    host::Routine Fetch(uno_card& card);
    //! Takes a card out of wherever it is: it is about to lie elsewhere.
    void TakeOut(uno_card& card);
    //! All cards lie in the draw pile again.
    void Collect();
    //! Shows a colour on the table, and on the wild card that lies on top.
    void ShowColor(int color);

    //! Play goes on that way, without a show of it.
    void SetWay(int zarib);

    std::vector<uno_card*> tableCards;        //!< played, the top card last
    std::vector<uno_card*> tableStorageCards; //!< the draw pile
    Modes::CardColor tableColor = Modes::CardColor::All;
    int tableValue = 0;
    int tableTakeCardValue = 0; //!< draws that the seat on turn owes
    int TurnZarib = 1;          //!< direction of play

    QPointF CardPlace;
    double cardSize = 1;

private:
    int color() const { return int(tableColor); }
    int stored() const { return int(tableStorageCards.size()); }
    CardPose placeOf(const uno_card& card) const;
    void lay(uno_card& card);
    void turnRound();
    host::Routine deal(std::vector<uno_card*> cards);

    double m_way = 1;
    bool m_mustDraw = false;
    QString m_askingFace;
};

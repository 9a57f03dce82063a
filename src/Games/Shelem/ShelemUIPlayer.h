#pragma once

#include "GameLogic/Shelem/ShelemAction.h"
#include "GameLogic/Shelem/ShelemLogic.h"
#include "Games/Kit/TableWidget.h"
#include "Games/Kit/TurnClock.h"
#include "Games/Shelem/Cards/ShelemUICard.h"

class CardHand;

//! A seat at the Shelem table: its hand, its bid and its turn.
class ShelemUIPlayer : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    //! Where it is on the screen: 0 is the user, play goes on to the right.
    Q_PROPERTY(int place MEMBER place)
    //! Where the king's crown sits; as large as the crown.
    Q_PROPERTY(QQuickItem* crownPlace MEMBER crownPlace)
    //! What it has said in the bidding; empty while there is nothing to show.
    Q_PROPERTY(QString bidText MEMBER bidText NOTIFY changed)
    Q_PROPERTY(bool passed MEMBER isPassedBid NOTIFY changed)
    Q_PROPERTY(bool onTurn MEMBER m_glow NOTIFY changed)
    //! Share of the turn's time that is left.
    Q_PROPERTY(double time READ time NOTIFY changed)
    //! Tricks taken in this round.
    Q_PROPERTY(int tricks MEMBER tricks NOTIFY changed)

public:
    using State = gamelogic::ShelemLogic::State;
    using TableWidget::TableWidget;

    std::vector<ShelemUICard*> Cards() const;

    // Bidding
    void ShowBid(int bid);
    void HideBid() { set(bidText, QString()); }
    //! It has bid, or passed.
    void PlayAction_Bid(int SelectedBid, bool IsActorPass);
    void _setKing();

    // The hand
    //! Gets dealt cards: the user's arrive one after the other, those of the others lie there at once.
    void AddCards(const std::vector<ShelemUICard*>& newCards);
    //! A card enters the user's hand at its place in the order.
    void MoveCardToHand(ShelemUICard* card);
    //! Puts the user's hand into order, with the trump last.
    void SortCards();
    //! The same, but the cards stay where they lie.
    void sortCardsByHokme();
    //! Finds out which cards may be played.
    void SetCardsActivity();

    // Turns
    void StartTurn(State gameState);
    void EndTurn();
    void Refresh(const gamelogic::ShelemPlayerData& data, State gameState);
    //! Takes the flags of `ShelemPlayerData`.
    void RefreshState(int state);
    void ResetRound();
    //! The cards fly to the seat's tricks and out of the game; `afterMoveAction` follows.
    host::Routine CollectingCardsFromTable(std::vector<ShelemUICard*> cards,
                                           std::function<void()> afterMoveAction);

    //! How long a dealt card takes to its place, and the next one waits, in seconds.
    static constexpr double CardMoveTime = 1, WaitTimeBitweenCardsMove = 0.05;

    int place = 0;
    int id = 0; //!< the chair, by which messages name the seat
    int team = 0;
    int bidValue = 0;
    bool isOwner = false; //!< the user's
    bool isPassedBid = false, isKing = false, isTurn = false;
    int tricks = 0;
    QString bidText;
    CardHand* hand = nullptr;
    QQuickItem* crownPlace = nullptr;
    host::SceneObject* matchTarget = nullptr;       //!< where its tricks lie
    ShelemUICard* selectectCardToRequest = nullptr; //!< played by the user, until the server has taken it

protected:
    void onFrame() override;

private:
    double time() const { return m_clock.fraction(); }
    void sort(ShelemUICard::CardType hokme);
    host::Routine MoveCardsToPoints();

    TurnClock m_clock;
    bool m_glow = false;
};

#pragma once

#include "Games/Kit/TableWidget.h"
#include "Host/Motion/Tween.h"

class ShelemUIBidScroller;

//! The user's part in the bidding: the picker, and buttons to bid and to pass. Open in the user's turn only.
class ShelemUIBidManager : public TableWidget {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool canRaise MEMBER raiseButton NOTIFY changed)
    //! What `Bid5` sends.
    Q_PROPERTY(int nextBid READ nextBid NOTIFY changed)
    //! Opens and closes by its scale, which this component moves.
    Q_PROPERTY(host::SceneObject* selectBidPanel MEMBER selectBidPanel)

public:
    using TableWidget::TableWidget;

    void StartBidding();
    void Hide();
    //! A seat begins its turn: the panel opens for the user and closes for the others.
    void SetBidPanelActivity(int id);
    //! Offers a bid, if it is above the top bid.
    void SetRaiseButtonActivity(bool ActivityRequest, int SelectedBid = 0);
    Q_INVOKABLE void SendSelectedBid();
    Q_INVOKABLE void SendPass();
    //! The next step above the top bid.
    Q_INVOKABLE void Bid5();
    //! Another top bid: the picker jumps to it. The scene doesn't use it.
    void GetNewBid(int newBid);
    void ResetRound() { set(bid, StartBid); }

    static constexpr int StartBid = 100, Step = 5;

    int bid = StartBid; //!< the top bid
    int selectedBid = 0;
    ShelemUIBidScroller* shelemUIBidScroller = nullptr;

protected:
    void onCreated() override;

private:
    int nextBid() const { return bid + Step; }
    void send(int value);

    bool raiseButton = false;
    host::SceneObject* selectBidPanel = nullptr;
};

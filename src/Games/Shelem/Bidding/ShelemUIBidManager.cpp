/*
 * Opens the bid panel in the user's turn, offers values above the top bid and sends the chosen
 * one, or a pass, to the server. Offers come from the scroller as it settles, and from here when
 * the panel has opened. Sending leaves the top bid as it is.
 */
#include "Games/Shelem/Bidding/ShelemUIBidManager.h"

#include "Games/Shelem/Bidding/ShelemUIBidScroller.h"
#include "Games/Shelem/ShelemNetwork.h"
#include "Games/Shelem/ShelemUIManager.h"

using shelem::manager;

void ShelemUIBidManager::onCreated() {
    shelemUIBidScroller = object()->componentInChildren<ShelemUIBidScroller>(true);
    shelemUIBidScroller->bidManager = this;
}

void ShelemUIBidManager::StartBidding() { object()->setActive(true); }

void ShelemUIBidManager::Hide() {
    selectBidPanel->setScale(0);
    selectBidPanel->setActive(false);
    object()->setActive(false);
}

void ShelemUIBidManager::SetBidPanelActivity(int id) {
    if (id == manager().Owner()->id) {
        // No bid can be raised until the panel is fully open; then the scroller jumps to the next
        // bid, which is offered.
        SetRaiseButtonActivity(false);
        selectBidPanel->setActive(true);
        host::tween::scale(selectBidPanel, 1, 1).ease(host::Ease::OutBack).owner(this).onComplete([this] {
            shelemUIBidScroller->SelectBid(nextBid());
            SetRaiseButtonActivity(true, nextBid());
        });
    } else if (selectBidPanel->activeSelf()) {
        host::tween::scale(selectBidPanel, 0, 0.5).ease(host::Ease::InBack).owner(this).onComplete([this] {
            selectBidPanel->setActive(false);
        });
    }
}

void ShelemUIBidManager::SetRaiseButtonActivity(bool ActivityRequest, int SelectedBid) {
    // The top bid itself is not enough: at 100, a choice of 100 turns the button off and 105 turns
    // it on.
    const bool isHigher = ActivityRequest && SelectedBid > bid;
    if (isHigher) selectedBid = SelectedBid;
    set(raiseButton, isHigher);
}

void ShelemUIBidManager::send(int value) {
    // The panel is still there for a moment when the others have their turn
    if (manager().IsOwnTurn() && manager().gameState == ShelemUIManager::State::Bidding)
        manager().network->PostToServer_BidRequest(manager().turn, value);
}

void ShelemUIBidManager::SendSelectedBid() {
    // The top bid may have risen since selectedBid was offered, so it is compared again.
    if (selectedBid > bid) send(selectedBid);
}

// A value of 0 is the pass.
void ShelemUIBidManager::SendPass() { send(0); }

void ShelemUIBidManager::Bid5() {
    selectedBid = quint8(nextBid());
    SendSelectedBid();
}

void ShelemUIBidManager::GetNewBid(int newBid) {
    set(bid, newBid);
    shelemUIBidScroller->SelectBid(newBid);
}

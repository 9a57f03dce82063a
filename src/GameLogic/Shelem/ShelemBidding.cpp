#include "GameLogic/Shelem/ShelemBidding.h"

#include <algorithm>

namespace gamelogic {

void ShelemBidding::StartBidding(const ShelemPlayers& players) {
    for (const auto& player : players)
        player->ResetBid();
    SetFristBidder();
}

void ShelemBidding::SetFristBidder() {
    firstBidderTurn = quint8(firstBidderTurn == NoSeat ? random.range(0, 4) : (firstBidderTurn + 1) % 4);
}

bool ShelemBidding::PlayerAct(const ShelemPlayers& players, int actor, quint8 selectedBid) {
    if (selectedBid == 0) {
        players[actor]->PassBidding();
    } else {
        if (selectedBid <= bid || !players[actor]->ApplyNewBid(selectedBid)) return false;
        bid = selectedBid;
        if (bid == Shelem)
            for (const auto& player : players)
                if (player->id != actor) player->PassBidding();
    }
    CheckFinishBidding(players);
    return true;
}

void ShelemBidding::CheckFinishBidding(const ShelemPlayers& players) {
    if (std::ranges::count_if(players, [](const auto& player) { return player->IsPlayerPass; }) != 3) return;
    const auto& winner =
        *std::ranges::find_if(players, [](const auto& player) { return !player->IsPlayerPass; });
    // Whoever is left without a raise still has to promise something
    if (bid == StartBid) bid += 5;
    winner->biddingValue = bid;
    CanBidding = false;
    winner->SetKing();
}

quint8 ShelemBidding::ChangeBidderTurn(const ShelemPlayers& players, int currentBidderTurn) const {
    int next = currentBidderTurn;
    do
        next = (next + 1) % 4;
    while (players[next]->IsPlayerPass && next != currentBidderTurn);
    return quint8(next);
}

void ShelemBidding::Reset() {
    CanBidding = true;
    bid = StartBid;
}

} // namespace gamelogic

#pragma once

#include "GameLogic/Random.h"
#include "GameLogic/Shelem/ShelemPlayer.h"

#include <array>
#include <memory>

namespace gamelogic {

using ShelemPlayers = std::array<std::unique_ptr<ShelemPlayer>, 4>;

//! Who names the trump, and for how many points.
class ShelemBidding {
public:
    static constexpr quint8 StartBid = 100;
    static constexpr quint8 Shelem = 200; //!< all points of a round: nobody can bid against it

    explicit ShelemBidding(Random& random) : random(random) {}

    void StartBidding(const ShelemPlayers& players);
    //! Applies a bid, or a pass (0). False, and nothing changes, unless it is above the top bid.
    bool PlayerAct(const ShelemPlayers& players, int actor, quint8 selectedBid);
    //! The next seat that has not passed.
    quint8 ChangeBidderTurn(const ShelemPlayers& players, int currentBidderTurn) const;
    void Reset();

    bool CanBidding = true; //!< until three seats have passed
    quint8 bid = StartBid;  //!< the top bid
    quint8 firstBidderTurn = NoSeat;

private:
    static constexpr quint8 NoSeat = 255;

    void SetFristBidder();
    void CheckFinishBidding(const ShelemPlayers& players);

    Random& random;
};

} // namespace gamelogic

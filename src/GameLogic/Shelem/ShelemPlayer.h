#pragma once

#include "GameLogic/Shelem/ShelemBot.h"
#include "GameLogic/Shelem/ShelemCard.h"

#include <vector>

namespace gamelogic {

struct ShelemPlayerData;
struct ShelemTeam;
class ShelemTable;

//! A seat: its hand and its part in the bidding.
class ShelemPlayer {
public:
    ShelemPlayer(const ShelemLogic& logic, ShelemTeam& team, quint8 id, quint8 teamId);
    ShelemPlayer(const ShelemPlayer&) = delete;
    ShelemPlayer& operator=(const ShelemPlayer&) = delete;

    bool ApplyNewBid(quint8 newBid);
    void PassBidding();
    void ResetBid();
    //! The seat has won the bidding.
    void SetKing();

    void AddCard(const std::vector<ShelemCard*>& newCards);
    bool Holds(const ShelemCard& card) const;
    //! Whether the card may be played in this seat's turn.
    bool CanPlayCard(const ShelemCard& card, const ShelemTable& table) const;
    //! Finds out which cards may be played.
    void StartTurn();
    ShelemPlayerData GetData(const ShelemLogic& logic) const;
    void ResetRound();

    const quint8 id;
    const quint8 teamId;
    ShelemTeam& team;
    const ShelemBot bot;
    quint8 biddingValue = 0;
    bool IsPlayerPass = false;
    bool IsKing = false;
    std::vector<ShelemCard*> cards; //!< in the order in which they came

private:
    void SetCardsActivity();

    const ShelemLogic& logic;
};

} // namespace gamelogic

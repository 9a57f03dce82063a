#pragma once

#include "GameLogic/Spades/SpadesLogic.h"
#include "Games/Kit/Tricks/TrickTable.h"
#include "Games/Spades/SpadesBot.h"
#include "Games/Spades/SpadesCard.h"
#include "Host/Scene/Ref.h"

#include <array>
#include <memory>

class SpadesCommitment;
class SpadesPlayers;
class SpadesTable;

//! The Spades table: the user and a bot against two bots. It shows what the rules model, `server`, has
//! decided: it deals, gives the turn and takes tricks. Nobody plays Spades online.
class SpadesManager : public TrickTable {
    Q_OBJECT
    QML_ELEMENT

public:
    using TrickTable::TrickTable;

    static host::Ref<SpadesManager> _head;

    //! Deals the first round; the seat bids and leads first.
    void StartGame(int starter);
    void SetTurnOnTable();
    //! After a card.
    void MovePlayerNext();
    //! The full trick goes to its winner, and the game goes on.
    void TakeFullTrick();

    SpadesPlayers& Player(int seat) const;

    std::unique_ptr<gamelogic::SpadesLogic> server;
    std::array<SpadesBot, 4> bots; //!< by seat; the user's has no power
    SpadesTable* table = nullptr;
    SpadesCommitment* commitment = nullptr;

protected:
    void onCreated() override;
    void OnClick(GameCard& card) override { static_cast<SpadesCard&>(card).OnClick(); }

private:
    void SetPlayersCard();
};

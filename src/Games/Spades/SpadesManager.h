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
    //! `spades` and so on.
    Q_PROPERTY(QString trump READ trump NOTIFY changed)

public:
    //! Seats 0 and 2, seats 1 and 3.
    enum class king { team1, team2 };

    using TrickTable::TrickTable;

    static host::Ref<SpadesManager> _head;

    //! Deals the first round; the seat bids and leads first.
    void StartGame(int starter);
    //! Makes a suit the trump of the round that is dealt.
    void NormalHokm(int mode);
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
    king HokmeKing = king::team1; //!< the side of a seat that was made king

protected:
    void onCreated() override;
    void OnClick(GameCard& card) override { static_cast<SpadesCard&>(card).OnClick(); }

private:
    void SetPlayersCard();
    QString trump() const;
};

#pragma once

#include "GameLogic/BeDel/BedelLogic.h"
#include "Games/BeDel/BedelBot.h"
#include "Games/BeDel/BedelCard.h"
#include "Games/Kit/Tricks/TrickTable.h"
#include "Host/Scene/Ref.h"

#include <array>
#include <memory>

class BedelPlayer;
class BedelRotationPlayersCard;
class BedelTable;

//! The BeDel table: the user against three bots, each for himself. It shows what the rules model, `server`,
//! has decided: it deals, lets cards be passed, opens rounds, gives the turn and takes tricks. Nobody plays
//! BeDel online.
class BeDelManager : public TrickTable {
    Q_OBJECT
    QML_ELEMENT

public:
    static constexpr int MaxScore = 100;

    using TrickTable::TrickTable;

    static host::Ref<BeDelManager> _head;

    //! Deals. Then cards are passed, or the two of Ghishniz opens the round.
    void OpenRound();
    //! Lays out the hands as the rules model has them.
    void SetPlayersCard();
    //! The two of Ghishniz is played for whoever holds it.
    void StartwithGhishNiz();
    //! After a card: the winner's seat when it has completed a trick, else -1.
    void UpdateData(int result);

    BedelPlayer& Player(int seat) const;

    std::unique_ptr<gamelogic::BedelLogic> server;
    std::array<BedelBot, 4> bots; //!< by seat; the user's has no power
    BedelTable* table = nullptr;
    BedelRotationPlayersCard* rotationcard = nullptr;

protected:
    void onCreated() override;
    void OnClick(GameCard& card) override { static_cast<BedelCard&>(card).OnClick(); }

private:
    void MovePlayerNext();
    void AfterTrick();
    void ResetBots(bool activity);
};

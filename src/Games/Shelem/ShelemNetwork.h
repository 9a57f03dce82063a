#pragma once

#include "GameLogic/Shelem/ShelemLogicInterface.h"
#include "Games/Kit/ChosenRandom.h"
#include "Games/Kit/GameNetwork.h"

//! Connects the Shelem table to its server, which runs on the device: requests go there in the same envelopes
//! that a connection would carry, and the answers come back within the call. It keeps what was said last.
//!
//! The server lives as long as this is shown, and with it the turns' time: nobody plays on afterwards.
class ShelemNetwork : public GameNetwork {
    Q_OBJECT
    QML_ELEMENT
    //! How long a bot takes for its turn once the table has given it, in seconds; 0: until the turn's time is
    //! up.
    Q_PROPERTY(double botThinkingTime MEMBER botThinkingTime)

public:
    using ShelemAction = gamelogic::ShelemAction;
    using CardType = gamelogic::ShelemCard::CardType;
    using GameNetwork::GameNetwork;

    void PostToServer_ReadyForGame();
    //! 0 passes.
    void PostToServer_BidRequest(int actor, int bid);
    void PostToServer_RemoveExtraCards(int actor, const QList<quint8>& cards);
    void PostToServer_PlayHokmeDeclaringCard(int actor, int cardId, std::optional<CardType> Hokme);

    //! The table has given a bot its turn.
    void LetBotThink();
    const gamelogic::ShelemLogicInterface* server() const { return _server.get(); }

    ShelemAction action;
    TurnObject turnObject;
    QList<gamelogic::ShelemPlayerData> playersDataBeforeAction;
    QList<gamelogic::ShelemCardIds> playersCards;
    QList<quint8> extraCards;
    int team0TotalScore = 0, team1TotalScore = 0;
    int team0RoundScore = 0, team1RoundScore = 0;

    double botThinkingTime = 0;
    ChosenRandom random; //!< of the server

protected:
    void HandelData(const ObjectForSend& envelope) override;
    void onCreated() override {} // nothing comes over the connection
    void onShown() override;
    void onHidden() override;
    void onFrame() override;

private:
    void PostToServer(const ObjectForSend& objectForSend);
    bool CanUsePacket(const ObjectForSend& envelope);
    void takeScores();
    //! The server's turns are meant for its bots: a person lays aside six of eighteen cards, and chooses the
    //! trump, in more than a few seconds.
    void giveKingTime();

    std::unique_ptr<gamelogic::ShelemLogicInterface> _server;
};

#pragma once

#include "Core/Records/GameResult.h"
#include "GameLogic/Hokm/HokmActionForSend.h"
#include "Games/Kit/GameNetwork.h"

#include <array>

class PassoreCard;

//! Sends the king's choice and the user's cards to the server, and brings its answers onto the table. It also
//! keeps what the server said last.
//!
//! Every card that the server confirms comes with all hands and the open trick, so that whatever was lost
//! before is put right with it.
class HokmeNetwork : public GameNetwork {
    Q_OBJECT
    QML_ELEMENT

public:
    using Action = gamelogic::HokmActionForSend;
    using GameNetwork::GameNetwork;

    // Requests. Those who watch may only ask.
    void SendReady();
    void PostHokmeMode(int Hokme) const;
    void PostCardToServer(const PassoreCard& card) const;
    void GetHistoryRequest() const;
    //! The user joins a running game to watch it.
    void WatchGame();
    void askForState() override;

    //! Shows the table anew by what the server said last.
    void OnConnected();
    //! The turn passes to the next chair, which it returns.
    int nextTutn();
    //! The table has gathered a trick.
    void OnTrickTaken();

    QList<int> Cards; //!< to be dealt
    //! The open trick in the order of play, and all that were played in this round.
    QList<int> tableCards, uselesscards;
    int Hokm = Unknown;
    int Turn = 0; //!< the chair to play
    int King = -1;
    int setwinner = -1; //!< who took the last trick; -1 while one is open
    int Cardindex = -1; //!< the card confirmed last
    int team_1_dast = 0, team_2_dast = 0, team_1_round = 0, team_2_round = 0;
    bool IsRestart = false; //!< a round has been set up, or the user came in the middle of a game
    QString Errore;

    static constexpr int Unknown = -3;

protected:
    void HandelData(const ObjectForSend& message) override;
    bool isBusy() const override;

private:
    static Action request();
    static void checkCards(const QList<int>& cards, const char* name);
    static void checkDeal(const QList<int>& cards, int each);

    void startRound(const Action& action, const TurnObject& turn);
    void confirmTrump(const Action& action, const TurnObject& turn);
    void refuseCard();
    void confirmCard(const Action& action, const TurnObject& turn);
    void endGame(const Action& action, const ObjectForSend& message);
    void takeSnapshot(const Action& action, const TurnObject& turn);
    void showHistory(const ObjectForSend& message) const;

    void takeCounters(const Action& action);
    //! A round's set-up: the last trick is finished first.
    host::Routine PickHokme();
    void stopSetUp();
    void resetTable();
    void LayTrick(const QList<int>& cards, int player, int flying = -1);
    void CheckAndReconnect(const std::array<QList<int>, 4>& hands, const QList<int>& tableCards, int player);
    void showTrump(int mode);
    void closeStartPanels();
    //! Lets the confirmed card fly to the table.
    void playConfirmedCard();
    host::Routine waitAndDeleteTableCards();
    host::Routine fillWinPanel(QList<GameResult> results);

    //! The next message waits while the table is busy, but not for ever.
    void beBusy();

    bool m_isBusy = false;
    host::RoutineHandle m_patience, m_gathering, m_setUp;
    bool m_isRoundSetUp = false; //!< the trump is still to come
};

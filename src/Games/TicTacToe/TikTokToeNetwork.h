#pragma once

#include "GameLogic/TicTacToe/TicTacToeAction.h"
#include "GameLogic/TicTacToe/TikTokToeLogic.h"
#include "Games/Kit/GameNetwork.h"

//! Asks the server for moves and brings what it confirms onto the board. It also keeps what the server said
//! last.
class TikTokToeNetwork : public GameNetwork {
    Q_OBJECT
    QML_ELEMENT

public:
    using Action = gamelogic::TicTacToeAction;
    explicit TikTokToeNetwork(QObject* parent = nullptr) : GameNetwork(parent) { TimeToPlay = 5222; }

    // Those who watch send neither of these
    void SendReadyToServer();
    void SendAction(int chairnumber, int cell);
    void GetAllGameData();
    //! Whether a mark of the user's is on its way. On a slow line a second tap would be the next move, made
    //! without having seen the rival's.
    bool isAsking() const;
    void askForState() override { GetAllGameData(); }

    quint8 turn = gamelogic::TikTokToeLogic::none;
    quint8 Player_1_Score = 0, Player_2_Score = 0; //!< of O and X
    quint8 FinishGame = gamelogic::TikTokToeLogic::none;

protected:
    void HandelData(const ObjectForSend& message) override;
    bool isBusy() const override;

private:
    //! Whose turn it is, and the scores.
    void takeState(const Action& action);
    //! Places the mark of the confirmed move, on a board that is as the server's was before it.
    void ResiveAction(const Action& action, quint8 mark);
    void UpdateGameData(const Action& action);
    host::Routine StartGame(int winner, int line);
    host::Routine EndGame(int line);

    std::optional<double> m_askedAt; //!< for the mark that is on its way
    host::RoutineHandle m_show;      //!< the end of a round or of the match
};

#pragma once

#include "GameLogic/TicTacToe/TikTokToeLogic.h"
#include "Games/Kit/ChosenRandom.h"
#include "Games/Kit/TurnTable.h"
#include "Host/Scene/Ref.h"

class TikTokToeCell;
class TikTokToeNetwork;
class TikTokToePlayer;
class TikTokToeStartTurn;
class TikTokToeVectory;

//! The tic-tac-toe table: nine cells, two players with three marks each, and rounds until one of them has won
//! enough.
//!
//! Online the server decides through `network`, offline the rules model `OfflineLogic`, whose bot plays X.
//! Marks and seats have the same numbers: seat 0 plays O.
class TikTokToeManager : public TurnTable {
    Q_OBJECT
    QML_ELEMENT
    //! Rounds that win the match.
    Q_PROPERTY(int round MEMBER Round NOTIFY changed)
    Q_PROPERTY(bool blocked MEMBER TableBlocker NOTIFY changed)
    //! The line that has won, while it is shown; else -1.
    Q_PROPERTY(int winLine MEMBER m_winLine NOTIFY changed)

public:
    explicit TikTokToeManager(QObject* parent = nullptr);
    ~TikTokToeManager() override;

    static host::Ref<TikTokToeManager> head;

    int firstSeat() const override;
    void begin(int seat) override;

    //! The user may play now.
    bool IsOwnTurn() const;
    int ownChairNumber() const { return ownPresent()->ChairNumber.value_or(0); }
    //! Takes over whose turn it is.
    void ChangeTurn();
    //! Offline: takes over what the rules have decided.
    void GetResult();
    //! Offline, after every mark: notices the end of a round or of the match.
    host::Routine CheckWinGame();
    host::Routine SetWinArrow(int index, double WaitTime);
    void RestartRound();
    void SetScores();
    //! A mark is on its way for a moment.
    void ShowMove();
    QList<quint8> cellsvalue() const;

    std::vector<TikTokToePlayer*> Players; //!< by seat
    std::vector<TikTokToeCell*> cells;     //!< by index
    TikTokToeNetwork* network = nullptr;
    TikTokToeStartTurn* TurnPanel = nullptr;
    TikTokToeVectory* vectory = nullptr;
    std::unique_ptr<gamelogic::TikTokToeLogic> OfflineLogic;
    ChosenRandom random; //!< of that model

    int Round = 3;
    bool TableBlocker = false;
    bool isMarkMoving = false;

    host::AudioClipPtr Cell_Click, Win_Round, Win, Loos;

protected:
    void onCreated() override;

private:
    bool findParts();
    //! The clock only runs for the user.
    void StartTimer();

    host::RoutineHandle m_move;
    int m_winLine = -1;
};

namespace tictactoe {
//! The one that is open, for its parts.
inline TikTokToeManager& manager() { return *TikTokToeManager::head; }
} // namespace tictactoe

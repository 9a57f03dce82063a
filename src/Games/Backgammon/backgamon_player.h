#pragma once

#include "Core/Records/Room.h"
#include "Games/Backgammon/Board/BackgamonTypes.h"
#include "Games/Backgammon/backgamonplayer_bot.h"
#include "Games/Kit/TableWidget.h"
#include "Games/Kit/TurnClock.h"

class backgamon_line;
class backgamon_nut;

//! A side of the table: its player, score, clock and checkers.
class backgamon_player : public TableWidget {
    Q_OBJECT
    QML_NAMED_ELEMENT(BackgamonPlayer)
    Q_PROPERTY(int side MEMBER index NOTIFY changed)
    Q_PROPERTY(std::shared_ptr<User> user READ user NOTIFY seated)
    Q_PROPERTY(QString name READ name NOTIFY seated)
    Q_PROPERTY(int score MEMBER Score NOTIFY changed)
    //! Pips to bear off.
    Q_PROPERTY(int pips MEMBER SpaceToWin NOTIFY changed)
    //! Share of the turn's time that is left; -1 without a clock.
    Q_PROPERTY(double time READ time NOTIFY changed)
    //! Value of the doubling cube while this side owns it, else 0.
    Q_PROPERTY(int cube MEMBER Douve_Icon NOTIFY changed)

public:
    using TableWidget::TableWidget;
    int executionOrder() const override { return -95; }

    void SetUiData() { emit seated(); }
    void SetSpaceValue();
    void SetPlayerState();
    //! The side's time begins; both in the server's terms.
    void StartTimer(int milliseconds, DateTime start_time);
    void StopTimer();
    //! Moves the clock on.
    void TimeToMove();
    void AddScore(int score) { set(Score, score); }
    void ShowPlusScoreInBoard(int points) { emit scored(points); }
    void SetDouve(bool active, int value) { set(Douve_Icon, active ? value : 0); }

    std::shared_ptr<User> user() const { return present ? present->user : nullptr; }
    QString name() const { return user() ? user()->Name : QString(); }
    double time() const { return m_clock.isRunning() ? m_clock.fraction() : -1; }

    Backgamon::NutState state = Backgamon::InBoard;
    int index = 0; //!< the side, and the colour of its checkers
    std::shared_ptr<Present> present;
    std::vector<backgamon_nut*> nuts;
    std::vector<backgamon_line*> WinLine; //!< home lines
    backgamon_line* DeadLine = nullptr;
    backgamon_line* Vectory_line = nullptr;
    int Score = 0;
    int SpaceToWin = 167;
    int Douve_Icon = 0;
    bool DouveTurn = true; //!< may offer a double
    bool IsBot = false;
    backgamonplayer_bot bot{*this};

signals:
    //! Apart from the other changes: a portrait is loaded again whenever its user is set.
    void seated();
    //! Points just won.
    void scored(int points);

private:
    TurnClock m_clock;
};

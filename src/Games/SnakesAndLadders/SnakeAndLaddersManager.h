#pragma once

#include "GameLogic/SnakesAndLadders/SnakeAndLaddersLogic.h"
#include "Games/Kit/ChosenRandom.h"
#include "Games/Kit/TurnTable.h"
#include "Host/Scene/Ref.h"

class Ranking;
class RollingDie;
class SnakeAndLaddersNetwork;
class SnakeAndLaddersPlayer;
class SnakeAndLaddersTurnPanel;

//! The table of Snakes and Ladders. It shows a roll, lets the piece walk and jump, and passes the turn.
//!
//! Online the server decides through `network`, offline the rules model `server`, with the user on seat 0 and
//! bots on the others.
class SnakeAndLaddersManager : public TurnTable {
    Q_OBJECT
    QML_ELEMENT
    //! The user may roll.
    Q_PROPERTY(bool canRoll READ canRoll NOTIFY changed)
    //! The seat whose roll is on the die.
    Q_PROPERTY(int roller MEMBER m_roller NOTIFY changed)
    //! Pairs of cells: where a ladder or snake begins, and where it leads.
    Q_PROPERTY(QVariantList jumps READ jumps CONSTANT)

public:
    explicit SnakeAndLaddersManager(QObject* parent = nullptr);
    ~SnakeAndLaddersManager() override;

    static host::Ref<SnakeAndLaddersManager> Head;

    bool canRoll() const { return m_isPlaying && isYourTurn() && !isMoving(); }
    int firstSeat() const override { return server->GetFirstTurn(); }
    void begin(int seat) override;
    //! Who watches from the start sees who begins, too.
    void watch() override { showStarter(); }

    //! How far a seat's piece has come, for the ranking; 0 before the first cell.
    Q_INVOKABLE int fieldOf(int seat) const;

    //! The user's tap on the die.
    Q_INVOKABLE void ClickDice();
    //! Gives the turn to a seat; a bot rolls at once.
    void ChangeTurn(int seat);
    //! The same after two seconds, without a roll on the die.
    host::Routine WaitAndChangeTurn();
    //! Shows a roll of `value` by which a seat reaches a cell, before any jump. A value of 0 is no roll, a
    //! cell that is none moves nothing.
    host::Routine ShowMove(int seat, int value, int cell);
    //! Pieces stand where they are told, -1 beside the board; `except` keeps its place.
    void PlacePieces(const QList<int>& cells, int except = -1);
    //! A roll is being shown.
    bool isMoving() const { return m_isMoving; }
    void FinishGame(const QList<int>& ranking);
    //! From the result to the lobby.
    Q_INVOKABLE void BackToVelk();

    std::unique_ptr<gamelogic::SnakeAndLaddersLogic> server; //!< offline only
    ChosenRandom random;                                     //!< of that model
    SnakeAndLaddersNetwork* network = nullptr;
    SnakeAndLaddersTurnPanel* turn_panel = nullptr;
    Ranking* Victory_panel = nullptr;
    RollingDie* Dice = nullptr;
    std::vector<SnakeAndLaddersPlayer*> players; //!< by seat

    host::AudioClipPtr Dice_Click, Dice_Get_6, player_Move, Ladder, Snake;

protected:
    void onCreated() override;

private:
    void loadSounds();
    host::Routine PlayOffline();
    host::Routine Walk(SnakeAndLaddersPlayer& piece, int cell);
    void arrange();
    static QVariantList jumps();

    int m_roller = -1;
    bool m_isPlaying = false, m_isMoving = false;
};

namespace snakes {
//! The one that is open, for its parts.
inline SnakeAndLaddersManager& manager() { return *SnakeAndLaddersManager::Head; }
} // namespace snakes

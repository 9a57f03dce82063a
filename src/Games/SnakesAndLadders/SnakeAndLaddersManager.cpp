/*
 * Runs the Snakes and Ladders board: the turn, the roll on the die and the way of the pieces.
 * Offline, ChangeTurn starts PlayOffline for a bot; that takes a roll from the model, shows it
 * through ShowMove and calls ChangeTurn for the next seat, until the turn is the user's and
 * ClickDice has to start it. Online, the network calls ShowMove and ChangeTurn, and ClickDice
 * merely sends a request.
 */
#include "Games/SnakesAndLadders/SnakeAndLaddersManager.h"

#include "Games/Kit/Ranking.h"
#include "Games/Kit/RollingDie.h"
#include "Games/Kit/Table.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersNetwork.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersPlayer.h"
#include "Games/SnakesAndLadders/SnakeAndLaddersTurnPanel.h"
#include "Logging/VelkLog.h"

#include <algorithm>

using Logic = gamelogic::SnakeAndLaddersLogic;

static constexpr double StepTime = 0.2;

host::Ref<SnakeAndLaddersManager> SnakeAndLaddersManager::Head;

SnakeAndLaddersManager::SnakeAndLaddersManager(QObject* parent) : TurnTable(parent) {}

SnakeAndLaddersManager::~SnakeAndLaddersManager() = default;

// Setting up the table

void SnakeAndLaddersManager::onCreated() {
    // snakes::manager() dereferences Head, so it has to be set before the parts use it.
    Head = this;
    players = takeAll<SnakeAndLaddersPlayer>(&SnakeAndLaddersPlayer::seat);
    if (!take(network, turn_panel, Victory_panel, Dice)) return giveUp();
    if (!setUp(int(players.size()))) return;
    // seatCount() is used only after setUp has succeeded. Pieces beyond it leave the list, so
    // arrange() and PlacePieces deal only with seats in play.
    players.resize(size_t(seatCount()));
    if (!isOnline()) server = std::make_unique<Logic>(seatCount(), random);
    loadSounds();
    emit changed();
}

void SnakeAndLaddersManager::loadSounds() {
    Dice_Click = TableSounds::clip("games/Dice");
    Dice_Get_6 = TableSounds::clip("games/Double");
    player_Move = TableSounds::clip("games/Move");
    Ladder = TableSounds::clip("games/Ladder");
    Snake = TableSounds::clip("games/Snake");
}

QVariantList SnakeAndLaddersManager::jumps() {
    QVariantList all;
    for (const auto& [from, to] : Logic::Jumps)
        all.append(QVariant(QVariantList{from, to}));
    return all;
}

// Turns

void SnakeAndLaddersManager::begin(int seat) {
    // Online the seat given here is not used; the server's start message names the one to begin.
    if (isOnline())
        network->SendReadyToServer();
    else
        ChangeTurn(seat);
}

void SnakeAndLaddersManager::ChangeTurn(int seat) {
    if (!isSeat(seat)) return;
    m_isPlaying = true;
    Dice->Clear();
    m_roller = -1;
    Turn = seat;
    if (isOnline()) startClock();
    emit changed();
    // Online the next roll comes from the server, and on the user's own turn from ClickDice. What
    // remains is a bot offline, which rolls by itself.
    if (isOnline() || isYourTurn()) return;
    VelkLog::Log(QStringLiteral("BotMove%1").arg(seat));
    startRoutine(PlayOffline());
}

host::Routine SnakeAndLaddersManager::WaitAndChangeTurn() {
    Dice->Clear();
    co_await host::seconds(2);
    ChangeTurn(isOnline() ? Turn : server->turn);
}

int SnakeAndLaddersManager::fieldOf(int seat) const { return players[size_t(seat)]->Position + 1; }

void SnakeAndLaddersManager::ClickDice() {
    if (!canRoll()) return;
    if (isOnline())
        network->SendDiceRequest();
    else
        startRoutine(PlayOffline());
}

host::Routine SnakeAndLaddersManager::PlayOffline() {
    // The rolling seat is noted before the model makes its move, after which server->turn is used
    // for the next one.
    const int seat = Turn;
    const QList<int> roll = server->TakeDice_And_MovePlayer();
    co_await ShowMove(seat, roll[0], roll[1]);
    if (!server->finishGame) {
        ChangeTurn(server->turn);
        co_return;
    }
    QList<int> ranking;
    for (const auto* player : server->players)
        ranking.append(player->index);
    FinishGame(ranking);
}

void SnakeAndLaddersManager::FinishGame(const QList<int>& ranking) {
    m_isPlaying = false;
    stopClock();
    Victory_panel->Open(ranking);
}

void SnakeAndLaddersManager::BackToVelk() {
    Table::logEvent(":Result:End");
    Victory_panel->Leave();
}

// Rolls and pieces

host::Routine SnakeAndLaddersManager::ShowMove(int seat, int value, int cell) {
    // Leaves before m_isMoving is set, so there is nothing to take back.
    if (value < 1 || value > 6 || !isSeat(seat)) co_return;
    VelkLog::Log(QStringLiteral("%1,%2").arg(value).arg(cell));
    // Blocks canRoll(), and with it ClickDice, until the roll and the walk are over.
    m_isMoving = true;
    m_roller = seat;
    emit changed();
    PlaySound(value == 6 ? Dice_Get_6 : Dice_Click);
    co_await Dice->Roll(value);
    if (cell >= 0 && cell < Logic::cellscount) co_await Walk(*players[size_t(seat)], cell);
    set(m_isMoving, false);
}

host::Routine SnakeAndLaddersManager::Walk(SnakeAndLaddersPlayer& piece, int cell) {
    if (cell <= piece.Position) {
        co_await host::seconds(1); // the roll would lead beyond the last cell
        co_return;
    }
    co_await host::seconds(0.5);
    QList<int> steps;
    // From position 4 to cell 7 the steps are 5, 6 and 7.
    for (int next = piece.Position + 1; next <= cell; ++next)
        steps.append(next);
    // The piece walks as if alone on its cell; arrange() works out the real crowd at the end.
    piece.set(piece.crowd, 1);
    co_await piece.Walk(steps, StepTime);

    // Looked up by the cell where the walk ends, and only once: the end of a jump is not searched
    // for another. A jump from 16 to 6 would sound as a snake, one from 6 to 16 as a ladder.
    const auto jump = std::ranges::find(Logic::Jumps, cell, &Logic::Jump::from);
    if (jump != Logic::Jumps.end()) {
        PlaySound(jump->to > cell ? Ladder : Snake);
        co_await piece.Jump(jump->to, StepTime);
    }
    arrange();
}

void SnakeAndLaddersManager::PlacePieces(const QList<int>& cells, int except) {
    // A list shorter than the seats leaves the remaining pieces where they are, and so does a cell
    // outside the board, except -1.
    for (int seat = 0; seat < std::min(seatCount(), int(cells.size())); ++seat)
        if (seat != except && cells[seat] >= -1 && cells[seat] < Logic::cellscount)
            players[size_t(seat)]->PlaceAt(cells[seat]);
    arrange();
}

//! Pieces that share a cell stand closer together.
void SnakeAndLaddersManager::arrange() {
    for (SnakeAndLaddersPlayer* piece : players) {
        // Each piece on the board counts itself too. Three on one cell with arrivals 3, 5 and 8
        // get crowd 3 and slots 0, 1 and 2. Beside the board nothing is counted, so the crowd is
        // raised to 1 and the slot stays 0.
        int before = 0, all = 0;
        for (const SnakeAndLaddersPlayer* other : players) {
            if (other->Position != piece->Position || piece->Position < 0) continue;
            ++all;
            before += other->arrival < piece->arrival;
        }
        piece->crowd = std::max(all, 1);
        piece->slot = before;
        emit piece->changed();
    }
}

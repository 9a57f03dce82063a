/*
 * Plays Snakes and Ladders on a fixed board whose cells point to where their jumps lead. One call
 * rolls, moves the seat on turn and follows a jump, then either ranks the players or passes the
 * turn. Seats and cells are sized once, because pointers into both are kept.
 */
#include "SnakeAndLaddersLogic.h"

#include <algorithm>

namespace gamelogic {

SnakeAndLaddersLogic::SnakeAndLaddersLogic(int playersCount, Random& random, bool Gift_6_Active)
    : Gift_6_Active(Gift_6_Active), random(random) {
    CreateCells();
    // At least one seat keeps the draw and the turn's modulo valid.
    CreatePlayers(std::max(playersCount, 1));
}

void SnakeAndLaddersLogic::CreateCells() {
    cells.resize(cellscount);
    for (int i = 0; i < cellscount; ++i)
        cells[i].index = i;
    for (const auto& [from, to] : Jumps)
        cells[from].nextcell = &cells[to];
}

void SnakeAndLaddersLogic::CreatePlayers(int count) {
    seats.resize(count);
    for (int i = 0; i < count; ++i) {
        seats[i].index = i;
        players.push_back(&seats[i]);
    }
    Fill_Players_Cell_Index();
}

int SnakeAndLaddersLogic::GetFirstTurn() {
    if (turn == -1) turn = random.range(0, int(seats.size()));
    return turn;
}

QList<int> SnakeAndLaddersLogic::TakeDice_And_MovePlayer() {
    auto& mover = seats[GetFirstTurn()];
    Dice = random.range(1, 7);
    if (Dice == 6 && Gift_6_Active) Gift_turn = true;
    Fill_Players_Cell_Index();

    // A seat off the board counts as -1, so a first roll of 4 reaches index 3. From 96 the same
    // roll would give 100, and the piece stays.
    const int target = mover.cellIndex() + Dice;
    if (target < cellscount) mover.Mycell = &cells[target];
    // Taken before the jump: that first 4 returns 4 and 3, though the piece ends on 13.
    const QList<int> result{Dice, mover.cellIndex()};
    if (mover.Mycell->nextcell) mover.Mycell = mover.Mycell->nextcell;

    if (mover.cellIndex() == cellscount - 1) {
        finishGame = true;
        std::ranges::sort(players, {}, [](const auto* player) { // ties keep seat order
            return std::pair(-player->cellIndex(), player->index);
        });
    } else {
        ChangeTurn();
    }
    Dice = 0;
    return result;
}

QList<int> SnakeAndLaddersLogic::GetPlayersCell() const {
    const bool moverIsOnBoard = turn >= 0 && seats[turn].Mycell;
    QList<int> result;
    for (const auto& seat : seats)
        result.append(moverIsOnBoard ? seat.cellIndex() : 0);
    return result;
}

void SnakeAndLaddersLogic::ChangeTurn() {
    // A bonus roll is used up by leaving the turn where it is once.
    if (Gift_turn)
        Gift_turn = false;
    else
        turn = (turn + 1) % int(seats.size());
}

void SnakeAndLaddersLogic::Fill_Players_Cell_Index() {
    Players_Cell_Index.clear();
    for (const auto& seat : seats)
        Players_Cell_Index.append(seat.cellIndex());
}

} // namespace gamelogic

#include "Games/Mensch/MenschBoard.h"

// The board looks the same from each of its four sides: everything is told for seat 0, which starts at the
// lower end and walks upwards, and turned clockwise for the others. Distances are counted from the board's
// middle.

static constexpr double Step = 88, Middle = 500;

static QPointF turned(int seat, QPointF place) {
    for (int i = 0; i < seat; ++i)
        place = {-place.y(), place.x()};
    return place + QPointF(Middle, Middle);
}

//! The first ten cells of the track, in steps from the middle; the others are the same from the next side.
static constexpr QPointF quarter[] = {{-1, 5}, {-1, 4}, {-1, 3}, {-1, 2}, {-1, 1},
                                      {-2, 1}, {-3, 1}, {-4, 1}, {-5, 1}, {-5, 0}};

QPointF MenschBoard::path(int seat, int position) {
    if (position >= 37) return turned(seat, QPointF(0, 4 - (position - 37)) * Step);
    // The start cells of the others are left out
    const int cell = position + (position > 9) + (position > 18) + (position > 27);
    return turned(seat + cell / 10, quarter[cell % 10] * Step);
}

QPointF MenschBoard::home(int seat, int nut) {
    return turned(seat, {-330 + (nut % 2 ? 52. : -52.), 330 + (nut < 2 ? -52. : 52.)});
}

#pragma once

#include <QPointF>

//! Where the places of the board picture lie, on its 1000 by 1000 points.
namespace MenschBoard {

//! Of a position on a seat's path: 0 to 36 on the track, 37 to 40 in its goal.
QPointF path(int seat, int position);
//! Of a nut that waits at home.
QPointF home(int seat, int nut);

} // namespace MenschBoard

#include "Games/Kit/WalkingPiece.h"

host::Routine WalkingPiece::Walk(QList<int> places, double secondsEach) {
    for (const int place : places) {
        PlaceAt(place, int(secondsEach * 1000));
        emit stepped();
        co_await host::seconds(secondsEach);
        onStep();
    }
}

void WalkingPiece::PlaceAt(int place, int slideTime) {
    m_slideTime = slideTime;
    Position = place;
    emit changed();
}

#include "Games/Kit/StartArrow.h"

#include "Games/Kit/Table.h"
#include "Host/Motion/Tween.h"

void StartArrow::onShown() { Table::logEvent(":SelectPlayer:Start"); }

double StartArrow::directionOf(int seat) const {
    if (seat >= 0 && seat < directions.size()) return directions[seat];
    return table && table->isSeat(seat) ? 360. * table->placeOf(seat) / table->seatCount() : 0;
}

void StartArrow::Spin(int seat, int fullTurns, double aside) {
    set(m_starter, -1);
    const double target = directionOf(seat) + aside + 360. * fullTurns;
    host::tween::value(this, 0, target, 2, [this](double angle) { set(m_angle, angle); })
        .ease(host::Ease::OutCirc)
        .onComplete([this, seat] {
            if (!isShown()) return;
            set(m_starter, seat);
            onStopped();
        });
}

#include "Games/Kit/StartArrow.h"

#include "Core/Records/Utility.h"
#include "Games/Kit/Table.h"
#include "Host/Motion/Tween.h"

void StartArrow::onShown() { Table::logEvent(":SelectPlayer:Start"); }

double StartArrow::directionOf(int seat) const {
    if (seat >= 0 && seat < directions.size()) return directions[seat];
    return table && table->isSeat(seat) ? 360. * table->placeOf(seat) / table->seatCount() : 0;
}

void StartArrow::Spin(int seat) {
    m_angle = 0;
    const int turns = Utility::RandomNumber(fewestTurns, mostTurns + 1);
    TurnBy(directionOf(seat) + Utility::RandomNumber(-aside, aside + 1) + 360. * turns, seat, 2);
}

void StartArrow::TurnBy(double degrees, int seat, double seconds) {
    set(m_starter, -1);
    host::tween::value(this, m_angle, m_angle + degrees, seconds,
                       [this](double angle) { set(m_angle, angle); })
        .ease(host::Ease::OutCirc)
        .onComplete([this, seat] {
            if (isShown()) Rest(seat);
        });
}

void StartArrow::Rest(int seat) {
    set(m_starter, seat);
    onStopped();
}

host::Routine StartArrow::start() {
    table->PlaySound(table->player_Starter);
    co_await host::seconds(restTime);
    begin(m_starter);
}

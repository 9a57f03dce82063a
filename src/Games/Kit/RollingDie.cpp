#include "Games/Kit/RollingDie.h"

host::Routine RollingDie::Roll(int value) {
    set(DiceValue, 0);
    set(m_isRolling, true);
    co_await host::seconds(RollTime);
    m_isRolling = false;
    DiceValue = value;
    emit changed();
}

void RollingDie::Clear() {
    m_isRolling = false;
    DiceValue = 0;
    emit changed();
}

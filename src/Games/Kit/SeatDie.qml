import QtQuick
import Velk.Kit

//! Another player's roll, at the lower corner of their seat.
DieFace {
    required property RollingDie die

    width: 76
    height: 76
    z: 4
    value: die.value
    rolling: die.isRolling
}

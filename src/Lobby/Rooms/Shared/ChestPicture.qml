import QtQuick
import Velk.App

//! The chest that a room plays for, each in its own colours.
Picture {
    required property int chestId

    width: 240
    height: width * 0.9
    // The catalogue may grow: more precious ones look like the last
    source: "parts/chest-" + Math.max(1, Math.min(chestId, 4))
}

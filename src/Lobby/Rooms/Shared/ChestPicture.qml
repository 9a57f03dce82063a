import QtQuick
import Velk.App

//! The chest that a room plays for, each in its own colours.
Picture {
    required property int chestId

    width: 240
    height: width * 0.9
    source: "parts/chest"
}

import QtQuick
import Velk.App

//! Darkens a page below what has opened over it, and keeps touches and the wheel from it.
MouseArea {
    anchors.fill: parent
    onWheel: wheel => wheel.accepted = true

    Rectangle { anchors.fill: parent; color: Theme.scrim }
}

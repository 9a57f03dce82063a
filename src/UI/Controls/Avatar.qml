import QtQuick
import Velk.App

//! A player's round portrait: bind `user`, or give a `source`. Sizes: 84 chat, 112 row, 132 seat, 236 match,
//! 250 profile.
ProfileImage {
    id: avatar

    //! Shown below when above 0.
    property int level: 0
    property bool online: false
    //! Share of the turn's time that is left; below 0 it is not this player's turn.
    property real turn: -1
    //! What the online dot stands on.
    property color backdrop: Theme.ivory

    implicitWidth: 112
    implicitHeight: width

    Loader {
        active: avatar.buttonAction !== ProfileImage.None
        anchors.fill: parent
        sourceComponent: Item {
            Touch { onClicked: avatar.profileImageButtonClick() }
        }
    }
    Loader {
        active: avatar.turn >= 0
        anchors.centerIn: parent
        sourceComponent: TurnRing {
            width: avatar.width + 28
            height: width
            remaining: avatar.turn
        }
    }
    Loader {
        active: avatar.online
        anchors { left: parent.left; bottom: parent.bottom }
        sourceComponent: Surface {
            width: Math.max(28, avatar.width * 0.26)
            height: width
            radius: width / 2
            color: Theme.pistachio
            border: 4
            borderColor: avatar.backdrop
        }
    }
    Loader {
        active: avatar.level > 0
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: -6 }
        sourceComponent: Surface {
            readonly property bool large: avatar.width > 160
            width: Math.max(height * 1.15, number.implicitWidth + 20)
            height: large ? 68 : 42
            radius: height / 2
            color: Theme.violetDeep
            border: 4
            borderColor: Theme.ivory
            NumberLabel {
                id: number
                anchors.centerIn: parent
                value: avatar.level
                size: parent.large ? Theme.sectionSize : Theme.smallestSize
                color: "white"
            }
        }
    }
}

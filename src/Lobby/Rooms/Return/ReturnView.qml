pragma ComponentBehavior: Bound
import QtQuick
import Velk.App
import Velk.Kit
import Velk.Rooms

//! A match of the user is still going on: back to it, or give it up.
Item {
    id: view

    required property ReturnToMatch offer

    anchors.fill: parent

    component Side: Row {
        id: side

        required property var users
        required property color ring
        readonly property int shown: users.length > 4 ? 3 : users.length

        layoutDirection: Qt.RightToLeft
        spacing: shown > 2 ? -56 : -18
        Repeater {
            model: side.shown
            Avatar {
                required property int index
                width: 140
                user: side.users[index]
                ringColor: side.ring
            }
        }
        Surface {
            visible: side.users.length > side.shown
            width: 140
            height: 140
            radius: 70
            color: Theme.night600
            border: 8
            borderColor: side.ring
            NumberLabel { anchors.centerIn: parent; value: "+" + (side.users.length - side.shown); color: "white" }
        }
    }

    Scrim {}
    IvoryCard {
        anchors { centerIn: parent; verticalCenterOffset: 100 }
        width: Math.min(900, parent.width - 2 * Theme.margin)
        height: 960
        radius: Theme.dialogRadius
        edge: 14
        elevation: 3
        patterned: true
        Component.onCompleted: appear.start()
        NumberAnimation on scale { id: appear; from: 0.6; to: 1; duration: 300; easing.type: Easing.OutBack }

        Picture { anchors.horizontalCenter: parent.horizontalCenter; y: -460; width: 900; height: 900; source: "parts/glow-saffron"; z: -1 }
        ServerPicture {
            anchors.horizontalCenter: parent.horizontalCenter
            y: -210
            width: 380
            height: 380
            path: view.offer.gameIcon
        }
        Heading {
            width: parent.width
            y: 184
            height: 100
            text: "بازی‌ات منتظر توست"
            size: 60
            horizontalAlignment: Text.AlignHCenter
        }
        Surface {
            x: 48
            y: 312
            width: parent.width - 96
            height: 236
            radius: Theme.rowRadius
            color: Theme.cardWhite
            border: 4
            borderColor: Theme.ivoryShade
            Side {
                anchors { right: parent.right; rightMargin: 32; verticalCenter: parent.verticalCenter }
                users: view.offer.partners
                ring: Theme.turquoise
            }
            Side {
                anchors { left: parent.left; leftMargin: 32; verticalCenter: parent.verticalCenter }
                users: view.offer.rivals
                ring: Theme.pomegranate
            }
            Picture { visible: !score.visible; anchors.centerIn: parent; width: 110; height: 110; source: "parts/swords" }
            Row {
                id: score
                objectName: "score"
                visible: view.offer.ownScore !== undefined && view.offer.otherScore !== undefined
                anchors.centerIn: parent
                layoutDirection: Qt.RightToLeft
                spacing: 18
                ScoreNumber { value: view.offer.ownScore ?? 0; digits: 92; anchors.verticalCenter: parent.verticalCenter; color: Theme.turquoiseDeep }
                NumberLabel { value: ":"; size: 72; anchors.verticalCenter: parent.verticalCenter; color: Theme.inkSoft }
                ScoreNumber { value: view.offer.otherScore ?? 0; digits: 92; anchors.verticalCenter: parent.verticalCenter; color: Theme.pomegranate }
            }
        }
        Button {
            objectName: "returnToMatch"
            x: 48
            y: 592
            width: parent.width - 96
            height: 168
            style: Theme.Green
            text: "برگرد به بازی"
            icon: "ui/play"
            size: 56
            onClicked: view.offer.GoBack()
        }
        Button {
            objectName: "surrenderMatch"
            x: 48
            y: 784
            width: parent.width - 96
            height: 116
            style: Theme.Red
            text: "تسلیم می‌شوم"
            icon: "ui/exit"
            onClicked: view.offer.Surrender()
        }
    }
}

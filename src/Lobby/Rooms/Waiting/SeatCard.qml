import QtQuick
import Velk.App
import Velk.Rooms
import Velk.Voice

//! A seat of the waiting room: its player, or what the user can do with it while it is free.
Item {
    id: card

    required property PresentItem seat
    property bool otherTeam: false
    readonly property bool narrow: width < 400

    Loader {
        anchors.fill: parent
        sourceComponent: card.seat.isTaken ? player : free
    }

    component Body: Item {
        // Laid out for the usual screen, and smaller as a whole on shorter ones
        anchors.centerIn: parent
        width: card.width / scale
        height: 364
        scale: Math.min(1, card.height / 384)
    }

    Component {
        id: player
        Surface {
            radius: Theme.cardRadius
            topColor: card.otherTeam ? "#7B2E5C" : "#1C747C"
            color: card.otherTeam ? "#3A2159" : "#204A74"
            edge: 10
            edgeColor: card.otherTeam ? "#5B2149" : "#16405E"
            elevation: 1

            Body {
                Avatar {
                    id: face
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 6
                    width: 176
                    user: card.seat.user
                    level: card.seat.score
                    ringColor: card.otherTeam ? Theme.pomegranate : Theme.turquoise
                    buttonAction: ProfileImage.ShowMiniProfile
                }
                Loader {
                    active: card.seat.isAdmin
                    x: face.x - 26
                    y: 0
                    sourceComponent: Surface {
                        width: 64
                        height: 64
                        radius: 32
                        color: Theme.saffron
                        border: 4
                        borderColor: Theme.ivory
                        Picture {
                            anchors.centerIn: parent
                            width: 40
                            height: 40
                            source: "ui/crown"
                            tint: Theme.inkGold
                        }
                    }
                }
                VoiceBadge {
                    x: face.x + face.width - 38
                    y: 4
                    width: implicitWidth
                    height: implicitHeight
                    userId: card.seat.userId
                }
                Label {
                    y: 216
                    width: parent.width - 40
                    x: 20
                    text: card.seat.name || "…"
                    size: Theme.nameSize
                    bold: true
                    color: "white"
                    horizontalAlignment: Text.AlignHCenter
                }
                Chip {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 280
                    icon: card.seat.isReady ? "ui/check" : "ui/timer"
                    text: card.seat.isReady ? "آماده" : "آماده نیست"
                    color: card.seat.isReady ? Theme.success : Theme.well
                    border: 0
                    textColor: "white"
                }
            }
            Loader {
                active: card.seat.canRemoveBot
                anchors { right: parent.right; top: parent.top; margins: 14 }
                sourceComponent: IconButton {
                    objectName: "removeBot"
                    icon: "ui/close"
                    style: Theme.Red
                    implicitWidth: 80
                    implicitHeight: 80
                    iconSize: 40
                    description: "برداشتن ربات"
                    onClicked: card.seat.RemoveBotButtonClick()
                }
            }
        }
    }

    Component {
        id: free
        Surface {
            radius: Theme.cardRadius
            color: Theme.well
            border: 4
            borderColor: Theme.wellBorder

            Body {
                readonly property bool hasButtons: card.seat.canSit || card.seat.canAddBot

                Surface {
                    id: place
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: parent.hasButtons ? 24 : 60
                    width: 156
                    height: 156
                    radius: 78
                    color: "transparent"
                    border: 4
                    borderColor: Theme.wellBorder
                    Picture {
                        anchors.centerIn: parent
                        width: 84
                        height: 84
                        source: "ui/chair"
                        tint: Theme.lilac
                    }
                }
                Label {
                    visible: !parent.hasButtons
                    anchors { horizontalCenter: parent.horizontalCenter; top: place.bottom; topMargin: 20 }
                    text: "صندلی خالی"
                    size: Theme.secondarySize
                    color: Theme.lilac
                }
                Row {
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 222
                    spacing: 20
                    layoutDirection: Qt.RightToLeft
                    IconButton {
                        objectName: "addBot"
                        visible: card.seat.canAddBot
                        width: card.narrow ? 100 : 112
                        height: 112
                        icon: "ui/bot"
                        iconSize: 58
                        style: Theme.Purple
                        description: "نشاندن ربات"
                        onClicked: card.seat.AddBotButtonClick()
                    }
                    Button {
                        objectName: "sit"
                        visible: card.seat.canSit
                        width: card.narrow ? 176 : 264
                        height: 112
                        text: "بنشین"
                        style: Theme.Turquoise
                        onClicked: card.seat.PresentSeatButtonClick()
                    }
                }
            }
        }
    }
}

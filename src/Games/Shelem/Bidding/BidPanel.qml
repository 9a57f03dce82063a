import QtQuick
import Velk.App
import Velk.Host
import Velk.Shelem

//! The user's bid: the value in the middle of the picker is the one that is sent.
SceneObject {
    id: area

    objectName: "Bidding"
    active: false
    width: 1080
    height: 1920

    ShelemUIBidManager {
        id: bidding
        selectBidPanel: panel
    }
    SceneObject {
        id: panel
        objectName: "BidPanel"
        active: false
        scale: 0
        x: 140
        y: 440
        width: 800
        height: 800

        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 60
            text: "چند می‌خوانی؟"
            color: Theme.ivory
        }
        Surface {
            y: 286
            width: parent.width
            height: 220
            radius: Theme.cardRadius
            color: "#99140F33"
            border: 4
            borderColor: Theme.glassBorder
        }
        Block {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 270
            width: 232
            height: 252
            style: Theme.Yellow
        }
        SceneObject {
            y: 270
            width: parent.width
            height: 252
            ShelemUIBidScroller {
                id: picker
                scrollRect: row
                normalWidth: 134
                selectedWidth: 206
                maxFont: 57
                selectedFont: 108
            }
            Flickable {
                id: row
                objectName: "bidPicker"
                anchors.fill: parent
                clip: true
                contentWidth: picker.rowWidth
                boundsBehavior: Flickable.StopAtBounds
                Row {
                    x: picker.margin
                    Repeater {
                        model: picker.cells
                        Item {
                            id: cell
                            required property ShelemUIBidCell modelData
                            width: modelData.width
                            height: 240
                            NumberLabel {
                                anchors.centerIn: parent
                                value: cell.modelData.value
                                size: cell.modelData.fontSize
                                opacity: cell.modelData.alpha
                                color: cell.modelData.chosen > 0.5 ? Theme.inkGold : Theme.ivory
                            }
                        }
                    }
                }
            }
        }
        Button {
            objectName: "raiseButton"
            y: 540
            width: parent.width
            height: 136
            enabled: bidding.canRaise
            style: Theme.Green
            text: "می‌خوانم"
            onClicked: bidding.SendSelectedBid()
        }
        Row {
            y: 690
            spacing: 20
            layoutDirection: Qt.RightToLeft
            Button {
                objectName: "raiseByFive"
                width: 390
                height: 116
                style: Theme.Blue
                text: bidding.nextBid + " (\u200E+5)"
                onClicked: bidding.Bid5()
            }
            Button {
                objectName: "passButton"
                width: 390
                height: 116
                style: Theme.Red
                text: "پاس"
                onClicked: bidding.SendPass()
            }
        }
    }
}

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
        x: 180
        y: 440
        width: 720
        height: 760

        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 130 // below the names
            text: "چند می‌خوانی؟"
            color: Theme.ivory
        }
        Surface {
            y: 280
            width: parent.width
            height: 190
            radius: Theme.cardRadius
            color: "#99140F33"
            border: 4
            borderColor: Theme.glassBorder
        }
        Block {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 264
            width: 232
            height: 222
            style: Theme.Yellow
        }
        SceneObject {
            y: 264
            width: parent.width
            height: 222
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
                            height: 210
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
            y: 504
            width: parent.width
            height: 124
            enabled: bidding.canRaise
            style: Theme.Green
            text: "می‌خوانم"
            onClicked: bidding.SendSelectedBid()
        }
        Row {
            y: 644
            spacing: 20
            layoutDirection: Qt.RightToLeft
            Button {
                objectName: "raiseByFive"
                width: 350
                height: 116
                style: Theme.Blue
                text: bidding.nextBid + " (\u200E+5)"
                onClicked: bidding.Bid5()
            }
            Button {
                objectName: "passButton"
                width: 350
                height: 116
                style: Theme.Red
                text: "پاس"
                onClicked: bidding.SendPass()
            }
        }
    }
}

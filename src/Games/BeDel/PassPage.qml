import QtQuick
import Velk.App
import Velk.BeDel

//! Before a round: whom the user gives three cards, and those chosen so far.
Item {
    id: page

    required property string receiverName
    required property BedelRotationPlayersCard passing
    readonly property int receiver: passing.receiver

    visible: passing.open
    width: 1080
    height: 1920

    Picture {
        // Between the cards and who gets them
        x: [0, 668, 445, 222][page.receiver]
        y: page.receiver === 2 ? 372 : 562
        width: 190
        height: 190
        rotation: [0, 0, -90, 180][page.receiver]
        source: "ui/back"
        tint: Theme.saffron
    }
    Row {
        x: [0, 224, 322, 420][page.receiver]
        y: 560
        spacing: 14
        layoutDirection: Qt.RightToLeft
        Repeater {
            model: 3
            Item {
                id: place
                required property int index
                readonly property string face: page.passing.chosen[index] ?? ""
                width: 136
                height: 190
                Surface {
                    anchors.fill: parent
                    radius: 14
                    color: "#40000000"
                    border: 5
                    borderColor: "#80FFFFFF"
                }
                Picture {
                    anchors.fill: parent
                    source: place.face
                }
            }
        }
    }
    Heading {
        anchors.horizontalCenter: parent.horizontalCenter
        y: 840
        width: 760
        text: "سه برگ به " + page.receiverName + " بده"
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.bodySize
        color: Theme.ivory
        horizontalAlignment: Text.AlignHCenter
    }
}

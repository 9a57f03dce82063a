import QtQuick
import Velk.App
import Velk.Kit

//! Who begins? An arrow turns over the table and comes to rest on a seat.
Item {
    id: page

    required property GameTable table
    //! Of the arrow, in degrees; 0 points at the user, and it turns clockwise.
    property real angle: 0
    //! The place of the seat that begins, -1 until the arrow rests.
    property int starter: -1
    //! The middles of the faces, by place, on a table whose top is at 520.
    property var places: [Qt.point(540, 1510), Qt.point(958, 970), Qt.point(540, 498), Qt.point(122, 970)]
    property color felt: "#51469F"
    property string title: "چه کسی شروع می‌کند؟"

    anchors.fill: parent

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    Item {
        width: 1080
        height: 1920
        anchors.centerIn: parent

        CardTable { x: 70; y: 520; felt: page.felt }
        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 210
            text: page.title
            color: Theme.ivory
        }
        Picture {
            x: 190
            y: 670
            width: 700
            height: 700
            source: "tables/arrow"
            rotation: page.angle
        }
        Repeater {
            model: page.table.seatCount
            Item {
                id: place
                required property int index
                readonly property bool begins: page.starter === index
                readonly property var user: page.table.userOn(page.table.seatAt(index))
                x: page.places[index].x
                y: page.places[index].y
                Picture {
                    visible: place.begins
                    x: -270
                    y: -270
                    width: 540
                    height: 540
                    source: "parts/glow-saffron"
                }
                TableSeat {
                    id: person
                    size: place.begins ? 200 : 180
                    x: -size / 2
                    y: -size / 2
                    user: place.user
                    team: place.begins ? Theme.saffron : Theme.lilac
                    call: place.begins && place.user ? "شروع با " + person.name : ""
                    Behavior on size { NumberAnimation { duration: 300; easing.type: Easing.OutBack } }
                }
            }
        }
    }
}

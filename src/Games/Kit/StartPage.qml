import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit

//! Who begins: the seats round a table, and the arrow that finds one of them. Covers the game until then.
//! The arrow's component lies in it.
SceneObject {
    id: page

    required property StartArrow arrow
    readonly property GameTable table: arrow.table
    property color felt: "#51469F"

    objectName: "StartPanel"
    active: false
    anchors.fill: parent

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    TablePage {
        grows: false
        CardTable {
            x: 70
            y: 520
            felt: page.felt
        }
        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 210
            text: "چه کسی شروع می‌کند؟"
            color: Theme.ivory
        }
        Picture {
            x: 190
            y: 670
            width: 700
            height: 700
            source: "tables/arrow"
            rotation: -page.arrow.angle
        }
        Repeater {
            model: page.table.seatCount
            Item {
                id: place
                required property int index
                readonly property bool starts: page.arrow.starter === index
                readonly property real direction: page.arrow.directionOf(index)
                // On the rim, where the ray from the arrow's middle meets it
                readonly property real across: Math.sin(direction * Math.PI / 180)
                readonly property real down: Math.cos(direction * Math.PI / 180)
                readonly property real distance: Math.pow(Math.pow(across / 405, 4) + Math.pow(down / 500, 4), -0.25)
                x: 540 + distance * across
                y: 1010 + distance * down
                z: starts ? 1 : 0

                Picture {
                    anchors.centerIn: parent
                    width: 540
                    height: 540
                    source: "parts/glow-saffron"
                    opacity: place.starts ? 1 : 0
                    Behavior on opacity { NumberAnimation { duration: 200 } }
                }
                TableSeat {
                    anchors.centerIn: parent
                    readonly property real grown: 200 / 180
                    size: 180
                    scale: place.starts ? grown : 1
                    edge: Math.sign(place.across)
                    toEdge: (528 - Math.abs(place.x - 540)) / grown - size / 2
                    Behavior on scale { NumberAnimation { duration: 300; easing.type: Easing.OutBack } }
                    user: page.table.userOn(place.index)
                    team: place.starts ? Theme.saffron : Theme.lilac
                    call: place.starts ? "شروع با " + name : ""
                }
            }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Kit
import Velk.Spades

//! What a player has bid, and a coin for each trick won: 10 within the bid, 1 beyond it.
Item {
    id: score

    required property SpadesPlayers player
    //! While all seats bid there is nothing else to be seen of them.
    property bool large: false
    //! A large bid stands beside the face.
    property bool beside: false
    //! The seat is at the right (1) or left (-1) edge of the screen, and what it has grows away from that.
    property int edge: 0

    anchors.fill: parent

    Row {
        objectName: "bid"
        visible: score.player.bid >= 0
        x: score.large && score.beside ? 170 : score.edge > 0 ? parent.width + 20 - width : score.edge < 0 ? -20 : (parent.width - width) / 2
        y: score.large && score.beside ? 4 : parent.height + 52
        layoutDirection: Qt.RightToLeft
        spacing: 6
        Surface {
            width: score.large ? 100 : 72
            height: score.large ? 84 : 62
            radius: score.large ? 30 : 24
            color: Theme.ivory
            edge: 7
            edgeColor: Theme.ivoryEdge
            elevation: 1
            ScoreNumber {
                anchors { centerIn: parent; verticalCenterOffset: -3 }
                value: score.player.bid
                digits: score.large ? 46 : Theme.sectionSize
            }
        }
        Item {
            id: coins
            visible: score.player.tricks > 0
            // Many coins lie closer together
            readonly property real step: Math.min(18, 90 / Math.max(1, score.player.tricks - 1))
            width: 50 + (score.player.tricks - 1) * step
            height: 62
            Repeater {
                model: score.player.tricks
                Surface {
                    required property int index
                    readonly property bool isExtra: index >= score.player.bid
                    x: coins.width - 50 - index * coins.step
                    y: 3
                    width: 50
                    height: 54
                    radius: 25
                    color: isExtra ? Theme.ivory : Theme.saffron
                    edge: 5
                    edgeColor: isExtra ? Theme.ivoryEdge : Theme.saffronDeep
                    border: 3
                    borderColor: Theme.night900
                    NumberLabel {
                        anchors { centerIn: parent; verticalCenterOffset: -3 }
                        value: parent.isExtra ? 1 : 10
                        size: Theme.tableSize
                        color: Theme.inkGold
                    }
                }
            }
        }
    }
}

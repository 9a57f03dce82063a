import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.TicTacToe

//! The tic-tac-toe table.
SceneObject {
    id: scene

    TikTokToeManager { id: table }
    TikTokToeNetwork { id: network }
    TikTokToePlayer { id: o; seat: 0 }
    TikTokToePlayer { id: x; seat: 1 }

    TableCanvas {
        Ground { anchors.fill: parent }
        TablePage {
            id: page
            grows: false

            readonly property real unit: board.width / 900
            readonly property bool isTurned: (table.seatCount, table.placeOf(0) === 1)

            function cellMiddle(cell: int): point {
                return Qt.point(board.x + (170 + 280 * (cell % 3)) * unit, board.y + (157 + 280 * Math.floor(cell / 3)) * unit);
            }

            Chip {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 36
                implicitHeight: 72
                text: "تا " + table.round + " برد"
                icon: "ui/trophy"
                size: Theme.secondarySize
            }
            // The user's stands right, whatever they play
            TicTacToePlate {
                id: near
                x: 588
                y: 196
                table: table
                player: page.isTurned ? x : o
            }
            TicTacToePlate {
                id: far
                x: 32
                y: 196
                table: table
                player: page.isTurned ? o : x
                mirrored: true
            }
            Picture {
                id: board
                x: 32
                y: 560
                width: 1016
                height: 1016
                source: "tictactoe/board"

                Repeater {
                    model: 9
                    SceneObject {
                        id: place
                        required property int index
                        objectName: "cell" + index
                        x: (40 + 280 * (index % 3)) * page.unit
                        y: (32 + 280 * Math.floor(index / 3)) * page.unit
                        width: 260 * page.unit
                        height: 250 * page.unit

                        TikTokToeCell { id: cell; index: place.index }
                        Surface {
                            anchors.fill: parent
                            visible: cell.glow
                            radius: 46 * page.unit
                            color: "#59F5B32E"
                            border: 10
                            borderColor: Theme.saffron
                        }
                        Touch { onClicked: cell.Tap() }
                    }
                }
            }
            Repeater {
                model: 6
                Mark {
                    required property int modelData
                    seat: modelData % 2
                    index: Math.floor(modelData / 2)
                    inHand: (seat === 0) === page.isTurned ? far.handPlace(index) : near.handPlace(index)
                    onBoard: page.cellMiddle(Math.max(0, cell))
                    boardSize: 190 * page.unit
                }
            }
            WinLine {
                unit: page.unit
                line: table.winLine
                from: page.cellMiddle(ends[0])
                to: page.cellMiddle(ends[1])
            }
            Heading {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1620
                text: table.isViewer ? "در حال تماشای بازی" : table.yourTurn ? "نوبت توست" : "نوبت حریف"
                size: 72
                color: table.yourTurn ? Theme.ivory : Theme.lilac
            }
            ProgressBar {
                visible: table.isOnline && table.yourTurn
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1768
                width: 760
                value: table.time
                fillColor: table.time > 0.5 ? Theme.pistachio : table.time > 0.2 ? Theme.saffron : Theme.pomegranate
            }
        }
        StartPage {
            arrow: start
            TikTokToeStartTurn { id: start; table: table; directions: page.isTurned ? [-90, 90] : [90, -90] }
        }
        SceneObject {
            objectName: "VictoryPanel"
            active: false
            anchors.fill: parent
            TikTokToeVectory { id: victory }
            TicTacToeResult { victory: victory; network: network; table: table; near: near; far: far }
        }
        InGamePanel {
            isOnline: table.isOnline
            canTalk: loading.chatShown
        }
        LoadingPage {
            loading: loading
            picture: "games/tictactoe"
            tips: [
                "با مهره‌ی چهارم، قدیمی‌ترین مهره‌ات برداشته می‌شود.",
                "خانه‌ی وسط در چهار خط هست؛ جای خوبی برای شروع است.",
                "پیش از هر حرکت ببین کدام مهره‌ی حریف رفتنی است.",
                "برنده‌ی هر دور، دور بعد را شروع می‌کند."
            ]
            TikTokToeLoading { id: loading }
        }
    }
}

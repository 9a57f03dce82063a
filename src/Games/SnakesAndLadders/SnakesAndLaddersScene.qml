import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.SnakesAndLadders

//! The table of Snakes and Ladders.
SceneObject {
    id: scene

    SnakeAndLaddersManager { id: manager }
    SnakeAndLaddersNetwork { id: network }
    RollingDie { id: dice }

    ScreenCanvas {
        Ground { anchors.fill: parent }
        Item {
            width: 1080
            height: 1920
            anchors.centerIn: parent

            SnakesBoard {
                x: 14
                y: 420
                width: 1052
                height: 1052
                table: manager
            }
            Grid {
                id: seats
                readonly property bool isFull: manager.seatCount > 4
                anchors.horizontalCenter: parent.horizontalCenter
                y: isFull ? 150 : 176
                columns: isFull ? 3 : Math.max(1, manager.seatCount)
                spacing: 12
                layoutDirection: Qt.RightToLeft
                Repeater {
                    model: manager.seatCount
                    SnakesSeat {
                        required property int index
                        width: seats.isFull ? 336 : 240
                        flat: seats.isFull
                        seat: index
                        table: manager
                        die: dice
                    }
                }
            }
            DicePlace {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1590
                die: dice
                own: manager.yourTurn
                inviting: manager.canRoll
                hint: manager.canRoll ? "تاس بریز" : manager.isViewer ? "در حال تماشای بازی" : ""
                onRolled: manager.ClickDice()
            }
        }
        SceneObject {
            objectName: "StartPanel"
            active: false
            anchors.fill: parent
            SnakeAndLaddersTurnPanel { id: start; table: manager }
            StartPage { arrow: start }
        }
        SceneObject {
            objectName: "VictoryPanel"
            active: false
            anchors.fill: parent
            Ranking { id: ranking; table: manager }
            RankingPage {
                reason: network.endReason
                players: ranking.seats.map(seat => ({
                    user: manager.userOn(seat),
                    picture: "mensch/pawn-" + PieceColours.names[seat],
                    own: manager.placeOf(seat) === 0 && !manager.isViewer
                }))
                onLeaving: manager.BackToVelk()
            }
        }
        InGamePanel {
            isOnline: manager.isOnline
            canTalk: loading.chatShown
        }
        SceneObject {
            objectName: "LoadingPanel"
            anchors.fill: parent
            SnakeAndLaddersLoading { id: loading }
            LoadingPage {
                loading: loading
                picture: "games/snakes"
            }
        }
    }
}

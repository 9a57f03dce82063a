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

    TableCanvas {
        Ground { anchors.fill: parent }
        TablePage {
            id: page
            grows: false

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
                y: 410 - height
                columns: isFull ? 3 : Math.max(1, manager.seatCount)
                spacing: 8
                layoutDirection: Qt.RightToLeft
                Repeater {
                    model: manager.seatCount
                    SnakesSeat {
                        required property int index
                        width: seats.isFull ? 345 : 257
                        growth: page.growth
                        flat: seats.isFull
                        seat: index
                        table: manager
                        die: dice
                    }
                }
            }
            DicePlace {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1590 + 200 * (page.growth - 1)
                die: dice
                own: manager.yourTurn
                inviting: manager.canRoll
                hint: manager.canRoll ? "تاس بریز" : manager.isViewer ? "در حال تماشای بازی" : ""
                onRolled: manager.ClickDice()
            }
        }
        StartPage {
            arrow: start
            SnakeAndLaddersTurnPanel { id: start; table: manager }
        }
        SceneObject {
            objectName: "VictoryPanel"
            active: false
            anchors.fill: parent
            Ranking { id: ranking; table: manager }
            RankingPage {
                reason: network.endReason
                players: ranking.seats.map((seat, place) => ({
                    user: manager.userOn(seat),
                    score: place === 0 ? 100 : manager.fieldOf(seat),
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
        LoadingPage {
            loading: loading
            picture: "games/snakes"
            tips: [
                "گذشتن از روی سر مار خطری ندارد؛ فقط رویش نایست.",
                "برای بردن باید درست روی خانه‌ی آخر بنشینی.",
                "پای هر نردبان که بایستی، یک‌راست بالا می‌روی.",
                "مار و نردبان برای همه یکی است؛ تا خانه‌ی آخر امید هست."
            ]
            SnakeAndLaddersLoading { id: loading }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.Mensch

//! The Mensch table.
SceneObject {
    id: scene

    MenschManager { id: manager }
    MenschNetwork { id: network }
    RollingDie { id: dice }

    TableCanvas {
        Ground { anchors.fill: parent }
        TablePage {
            id: page
            grows: false

            Picture {
                id: board
                x: 14
                y: 342
                width: 1052
                height: 1052
                source: "mensch/board"
                Repeater {
                    model: 16
                    Pawn {
                        id: pawn
                        required property int index
                        objectName: "nut" + index
                        visible: nut.seat < manager.seatCount
                        piece: nut
                        at: nut.place
                        unit: board.width / 1000
                        MenschNut {
                            id: nut
                            seat: Math.floor(pawn.index / 4)
                            index: pawn.index % 4
                        }
                        Touch {
                            anchors.verticalCenterOffset: -20
                            width: 96
                            height: 130
                            enabled: nut.glow && manager.canMove
                            onClicked: nut.OnClick()
                        }
                    }
                }
            }
            Repeater {
                model: 4
                MenschSeat {
                    required property int index
                    width: 500 / page.growth
                    scale: page.growth
                    seat: index
                    table: manager
                    die: dice
                }
            }
            DicePlace {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1600 + 280 * (page.growth - 1)
                die: dice
                own: manager.yourTurn
                inviting: manager.canRoll
                hint: manager.canRoll ? "تاس بریز" : manager.canMove ? "یک مهره را لمس کن" : manager.isViewer ? "در حال تماشای بازی" : ""
                onRolled: manager.ClickDice()
            }
        }
        StartPage {
            arrow: start
            MenschTurnPanel { id: start; table: manager }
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
                onLeaving: ranking.Leave()
            }
        }
        InGamePanel {
            isOnline: manager.isOnline
            canTalk: loading.chatShown
        }
        LoadingPage {
            loading: loading
            picture: "games/mensch"
            tips: [
                "مهره فقط با شش وارد بازی می‌شود.",
                "شش که بیاید، یک بار دیگر هم تاس می‌ریزی.",
                "اگر روی مهره‌ی حریف بنشینی، به خانه‌ی اولش برمی‌گردد.",
                "چهار خانه‌ی آخر فقط مال خودت است؛ آنجا کسی تو را نمی‌زند."
            ]
            MenschLoading { id: loading }
        }
    }
}

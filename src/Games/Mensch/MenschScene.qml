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

    ScreenCanvas {
        Ground { anchors.fill: parent }
        Item {
            width: 1080
            height: 1920
            anchors.centerIn: parent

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
                    seat: index
                    table: manager
                    die: dice
                }
            }
            DicePlace {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1600
                die: dice
                own: manager.yourTurn
                inviting: manager.canRoll
                hint: manager.canRoll ? "تاس بریز" : manager.canMove ? "یک مهره را لمس کن" : manager.isViewer ? "در حال تماشای بازی" : ""
                onRolled: manager.ClickDice()
            }
        }
        SceneObject {
            objectName: "StartPanel"
            active: false
            anchors.fill: parent
            MenschTurnPanel { id: start; table: manager }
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
                onLeaving: ranking.Leave()
            }
        }
        InGamePanel {
            isOnline: manager.isOnline
            canTalk: loading.chatShown
        }
        SceneObject {
            objectName: "LoadingPanel"
            anchors.fill: parent
            MenschLoading { id: loading }
            LoadingPage {
                loading: loading
                picture: "games/mensch"
            }
        }
    }
}

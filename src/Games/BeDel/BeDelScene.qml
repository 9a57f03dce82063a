import QtQuick
import Velk.App
import Velk.BeDel
import Velk.Host
import Velk.Kit

//! The BeDel table.
SceneObject {
    id: scene

    BeDelManager { id: table }
    BedelTable { id: result }
    BedelRotationPlayersCard { id: passing }

    ScreenCanvas {
        Ground { anchors.fill: parent }
        Item {
            visible: table.gameShown
            width: 1080
            height: 1920
            anchors.centerIn: parent

            CardTable { x: 70; y: 270; felt: "#2E6FC4" }
            PassPage {
                receiverName: [user, rightPlayer, oppositePlayer, leftPlayer][passing.receiver].name
                passing: passing
            }
            SceneObject {
                width: 1080
                height: 1920
                CardTrick {
                    places: [Qt.point(540, 925), Qt.point(734, 762), Qt.point(540, 590), Qt.point(346, 762)]
                }
                CardPlace {
                    visible: own.turn >= 0
                    x: 540 - width / 2
                    y: 925 - height / 2
                }
            }
            TrickPlayer {
                id: oppositePlayer
                x: 474
                y: 136
                table: table
                seat: opposite
                details: BedelScore { player: opposite; pile: Qt.point(164, 24) }
                BedelPlayer { id: opposite; place: 2 }
            }
            TrickPlayer {
                id: rightPlayer
                x: 892
                y: 590
                table: table
                seat: right
                details: BedelScore { player: right; pile: Qt.point(31, -118) }
                BedelPlayer { id: right; place: 1 }
            }
            TrickPlayer {
                id: leftPlayer
                x: 56
                y: 590
                table: table
                seat: left
                details: BedelScore { player: left; pile: Qt.point(31, -118) }
                BedelPlayer { id: left; place: 3 }
            }
            TrickPlayer {
                id: user
                x: 474
                y: 1202
                table: table
                seat: own
                team: Theme.turquoise
                handY: 515
                details: BedelScore { player: own; pile: Qt.point(194, 24) }
                BedelPlayer { id: own; place: 0 }
            }
            TrickCards {
                hand: user.hand
                card: Component {
                    TableCard {
                        card: card
                        BedelCard { id: card }
                    }
                }
            }
        }
        Loader {
            active: result.ranking.length > 0
            anchors.fill: parent
            sourceComponent: RankingPage {
                won: result.won
                title: result.won ? "بردید!" : "باختید!"
                players: result.ranking
                onLeaving: table.LeaveRoom()
            }
        }
        InGamePanel {}
        SceneObject {
            objectName: "LoadingPanel"
            anchors.fill: parent
            BedelLoading { id: loading }
            GamesLoadingTipSystem {
                id: tips
                tips: [
                    "در بی‌دل امتیاز کمتر بهتر است.",
                    "بی‌بی پیک به‌تنهایی سیزده امتیاز دارد؛ مواظبش باش.",
                    "وقتی از خال زمین نداری، بهترین وقت رد کردن دل است.",
                    "پیش از شروع، سه برگی را بده که بیشتر از همه به دردسرت می‌اندازد."
                ]
            }
            LoadingPage {
                loading: loading
                picture: "games/bedel"
                tip: tips.tip
            }
        }
    }
}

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

    TableCanvas {
        Ground { anchors.fill: parent }
        CardPage {
            id: page
            raised: 60
            visible: table.gameShown
            onMoreChanged: user.hand.Settle()

            CardTable { x: 70; y: page.tableTop; height: page.tableHeight; felt: "#2E6FC4" }
            PassPage {
                receiverName: [user, rightPlayer, oppositePlayer, leftPlayer][passing.receiver].name
                passing: passing
                y: page.middle + 170
            }
            SceneObject {
                width: 1080
                height: 1920
                CardTrick {
                    places: page.trick
                }
                CardPlace {
                    visible: own.turn >= 0
                    x: page.trick[0].x - width / 2
                    y: page.trick[0].y - height / 2
                }
            }
            TrickPlayer {
                id: oppositePlayer
                x: page.seats[2].x
                y: page.seats[2].y
                table: table
                seat: opposite
                details: BedelScore { player: opposite; pile: Qt.point(164, 24) }
                BedelPlayer { id: opposite; place: 2 }
            }
            TrickPlayer {
                id: rightPlayer
                x: page.seats[1].x
                y: page.seats[1].y
                table: table
                seat: right
                details: BedelScore { player: right; pile: Qt.point(-84, 194) }
                BedelPlayer { id: right; place: 1 }
            }
            TrickPlayer {
                id: leftPlayer
                x: page.seats[3].x
                y: page.seats[3].y
                table: table
                seat: left
                details: BedelScore { player: left; pile: Qt.point(146, 194) }
                BedelPlayer { id: left; place: 3 }
            }
            TrickPlayer {
                id: user
                x: page.seats[0].x
                y: page.seats[0].y
                table: table
                seat: own
                team: Theme.turquoise
                handY: 515
                details: BedelScore { player: own; pile: Qt.point(194, 24) }
                BedelPlayer { id: own; place: 0 }
            }
            TrickCards {
                more: page.more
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
                players: result.ranking
                onLeaving: table.LeaveRoom()
            }
        }
        InGamePanel {}
        LoadingPage {
            loading: loading
            picture: "games/bedel"
            tips: [
                "در بی‌دل امتیاز کمتر بهتر است.",
                "بی‌بی پیک به‌تنهایی سیزده امتیاز دارد؛ مواظبش باش.",
                "وقتی از خال زمین نداری، بهترین وقت رد کردن دل است.",
                "پیش از شروع، سه برگی را بده که بیشتر از همه به دردسرت می‌اندازد."
            ]
            BedelLoading { id: loading }
        }
    }
}

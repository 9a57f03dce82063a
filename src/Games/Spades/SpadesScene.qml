import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.Spades

//! The Spades table.
SceneObject {
    id: scene

    SpadesManager { id: manager }
    SpadesTable { id: points }
    SpadesCommitment { id: bids }

    ScreenCanvas {
        Ground { anchors.fill: parent }
        Item {
            width: 1080
            height: 1920
            anchors.centerIn: parent

            TeamScores {
                own: points.ownScore
                other: points.otherScore
                dots: 0
                trump: "spades"
            }
            CardTable { x: 70; y: 330; felt: "#2F8052" }
            BidPage { bids: bids }
            SceneObject {
                width: 1080
                height: 1920
                CardTrick {
                    places: [Qt.point(540, 985), Qt.point(734, 822), Qt.point(540, 650), Qt.point(346, 822)]
                }
                CardPlace {
                    visible: own.turn >= 0
                    x: 540 - width / 2
                    y: 985 - height / 2
                }
            }
            TrickPlayer {
                x: 474
                y: 196
                table: manager
                seat: opposite
                team: Theme.turquoise
                turn: opposite.bidding ? 1 : opposite.turn
                details: SpadesScore { player: opposite; large: bids.open; beside: true }
                SpadesPlayers { id: opposite; place: 2 }
            }
            TrickPlayer {
                x: 892
                y: 650
                table: manager
                seat: right
                team: Theme.pomegranate
                turn: right.bidding ? 1 : right.turn
                details: SpadesScore { player: right; large: bids.open }
                SpadesPlayers { id: right; place: 1 }
            }
            TrickPlayer {
                x: 56
                y: 650
                table: manager
                seat: left
                team: Theme.pomegranate
                turn: left.bidding ? 1 : left.turn
                details: SpadesScore { player: left; large: bids.open }
                SpadesPlayers { id: left; place: 3 }
            }
            TrickPlayer {
                id: user
                x: 474
                y: 1262
                table: manager
                seat: own
                team: Theme.turquoise
                handY: 471
                turn: own.bidding ? 1 : own.turn
                details: SpadesScore { player: own; large: bids.open }
                SpadesPlayers { id: own; place: 0 }
            }
            TrickCards {
                hand: user.hand
                card: Component {
                    TableCard {
                        card: card
                        SpadesCard { id: card }
                    }
                }
            }
        }
        SceneObject {
            objectName: "StartPanel"
            anchors.fill: parent
            SpadesStarterPlayer {
                id: start
                table: manager
            }
            StartPage {
                arrow: start
                felt: "#2F8052"
            }
        }
        Loader {
            active: points.over
            anchors.fill: parent
            sourceComponent: SpadesResult {
                table: manager
                scores: points
            }
        }
        InGamePanel {}
    }
}

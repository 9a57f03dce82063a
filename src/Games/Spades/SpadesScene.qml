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

    TableCanvas {
        Ground { anchors.fill: parent }
        CardPage {
            id: page
            onMoreChanged: user.hand.Settle()

            TeamScores {
                y: page.isTall ? 152 : 20
                own: points.ownScore
                other: points.otherScore
                dots: 0
                trump: manager.trump
            }
            CardTable { x: 70; y: page.tableTop; height: page.tableHeight; felt: "#2F8052" }
            BidPage { bids: bids; y: page.middle }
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
                x: page.seats[2].x
                y: page.seats[2].y
                table: manager
                seat: opposite
                team: Theme.turquoise
                turn: opposite.bidding ? 1 : opposite.turn
                details: SpadesScore { player: opposite; large: bids.open; beside: true }
                SpadesPlayers { id: opposite; place: 2 }
            }
            TrickPlayer {
                x: page.seats[1].x
                y: page.seats[1].y
                table: manager
                seat: right
                team: Theme.pomegranate
                turn: right.bidding ? 1 : right.turn
                details: SpadesScore { player: right; edge: 1; large: bids.open }
                SpadesPlayers { id: right; place: 1 }
            }
            TrickPlayer {
                x: page.seats[3].x
                y: page.seats[3].y
                table: manager
                seat: left
                team: Theme.pomegranate
                turn: left.bidding ? 1 : left.turn
                details: SpadesScore { player: left; edge: -1; large: bids.open }
                SpadesPlayers { id: left; place: 3 }
            }
            TrickPlayer {
                id: user
                x: page.seats[0].x
                y: page.seats[0].y
                table: manager
                seat: own
                team: Theme.turquoise
                handY: 471
                turn: own.bidding ? 1 : own.turn
                details: SpadesScore { player: own; large: bids.open }
                SpadesPlayers { id: own; place: 0 }
            }
            TrickCards {
                more: page.more
                hand: user.hand
                card: Component {
                    TableCard {
                        card: card
                        SpadesCard { id: card }
                    }
                }
            }
        }
        StartPage {
            active: true
            arrow: start
            felt: "#2F8052"
            SpadesStarterPlayer {
                id: start
                table: manager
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

import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.Shelem

//! The Shelem table.
SceneObject {
    id: scene

    ShelemUIManager {
        id: table
        crown: crown
    }
    ShelemNetwork { botThinkingTime: 2 }
    ShelemUIOwnerPanel { id: scores }
    ShelemUISetHokme { id: trump }

    TableCanvas {
        Ground { anchors.fill: parent }
        CardPage {
            id: page
            visible: table.gameShown
            onMoreChanged: [own, right, opposite, left, exchange].forEach(seat => seat.hand.Settle())

            ShelemScores {
                objectName: "scores"
                y: page.isTall ? 132 : 20
                visible: !bidding.active
                scores: scores
                trump: trump
                onClicked: scorePage.open()
            }
            CardTable { x: 70; y: page.tableTop; height: page.tableHeight; felt: "#6A46B8" }
            SceneObject {
                objectName: "Trick"
                width: 1080
                height: 1920
                ShelemUITable {}
                CardTrick { places: page.trick }
                CardPlace {
                    visible: table.waitsForCard
                    x: page.trick[0].x - width / 2
                    y: page.trick[0].y - height / 2
                }
            }
            ShelemSeat { id: opposite; place: 2; table: table; x: page.seats[2].x; y: page.seats[2].y + 18; handPlace: Qt.point(228, 56); bidPlace: Qt.point(-100, 50); tricksPlace: Qt.point(-140, 8) }
            ShelemSeat { id: right; place: 1; table: table; x: page.seats[1].x; y: page.seats[1].y; handPlace: Qt.point(112, 226); bidPlace: Qt.point(-4, 236); tricksPlace: Qt.point(-50, 188) }
            ShelemSeat { id: left; place: 3; table: table; x: page.seats[3].x; y: page.seats[3].y; handPlace: Qt.point(20, 226); bidPlace: Qt.point(136, 236); tricksPlace: Qt.point(112, 188) }
            ShelemSeat { id: own; place: 0; table: table; x: page.seats[0].x; y: page.seats[0].y; handPlace: Qt.point(66, 440); handSize: 200 / 176; bidPlace: Qt.point(214, 46); tricksPlace: Qt.point(172, 26) }
            BidPanel { id: bidding; y: page.middle }
            ExtraCardsPanel { id: exchange; y: page.middle }

            // All cards lie in one layer, so that they can fly over everything
            SceneObject {
                objectName: "Cards"
                width: 1080
                height: 1920
                CardDeck {
                    place: Qt.point(540, 822 + page.middle)
                    card: Component {
                        TableCard {
                            card: own
                            ShelemUICard { id: own }
                        }
                    }
                }
            }
            Repeater {
                model: [right, opposite, left]
                HandNumber {
                    required property ShelemSeat modelData
                    seat: modelData
                    place: modelData.handPlace
                    hand: modelData.hand
                }
            }
            SceneObject {
                id: crown
                objectName: "Crown"
                active: false
                x: 494
                y: 780
                width: 92
                height: 73
                Picture {
                    anchors.fill: parent
                    source: "parts/crown"
                }
            }
            TrumpQuestion { trump: trump; y: page.middle }
        }
        StartPage {
            arrow: start
            felt: "#6A46B8"
            ShelemUISetTurn {
                id: start
                table: table
            }
        }
        ScorePage {
            id: scorePage
            table: table
        }
        FinishPage {
            table: table
            scores: scores
        }
        InGamePanel {}
        LoadingPage {
            loading: loading
            picture: "games/shelem"
            progress: Theme.persianNumbers(Math.floor(loading.value) + "%")
            tips: [
                "جوکر همیشه حکم است و از آس حکم هم قوی‌تر.",
                "خال اولین برگی که حاکم بازی کند، حکم است.",
                "پنج‌ها، ده‌ها، آس‌ها و جوکرها امتیاز دارند؛ راحت از دستشان نده.",
                "بیشتر از توانت نخوان: نرسی، دست‌کم همان‌قدر کم می‌شود."
            ]
            ShelemUILoading { id: loading }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Hokm
import Velk.Host
import Velk.Kit

//! The Hokm table.
SceneObject {
    id: scene

    readonly property var marks: ["spades", "diamonds", "clubs", "hearts", "saras", "naras"]

    HokmeManager {
        id: table
        crown: crown
    }
    HokmeNetwork { id: network }
    HokmeResetRoundPanel { id: gain }

    TableCanvas {
        Ground { anchors.fill: parent }
        CardPage {
            id: page
            visible: table.gameShown
            onMoreChanged: [own, right, opposite, left].forEach(seat => seat.hand.Settle())

            TeamScores {
                id: scores
                objectName: "scores"
                y: page.isTall ? 152 : 20
                own: middle.ownRounds
                other: middle.otherRounds
                ownTricks: own.player.tricks
                otherTricks: right.player.tricks
                trump: scene.marks[table.trump] ?? ""
                ownName: table.isViewer ? "تیم ۱" : "ما"
                otherName: table.isViewer ? "تیم ۲" : "آن‌ها"
                onClicked: waiting.OpenPanel()
            }
            CardTable { x: 70; y: page.tableTop; height: page.tableHeight }
            // On the felt, between the user's card and the place of the user's crown
            Chip {
                objectName: "target"
                anchors.horizontalCenter: parent.horizontalCenter
                y: page.seats[0].y - 128 - 160 * (page.growth - 1)
                implicitHeight: 56
                visible: table.rounds > 0 && !trumpPanel.active
                icon: "ui/trophy"
                text: "بازی تا " + table.rounds + " امتیاز"
                size: Theme.tableSize
                color: "#33000000"
                border: 0
            }

            SceneObject {
                objectName: "Trick"
                width: 1080
                height: 1920
                HokmeTable { id: middle }
                CardTrick {
                    id: trick
                    places: page.trick
                }
                CardPlace {
                    objectName: "cardPlace"
                    visible: middle.waitsForCard
                    x: page.trick[0].x - width / 2
                    y: page.trick[0].y - height / 2
                    onClicked: middle.Click()
                }
            }
            HokmSeat { id: opposite; place: 2; table: table; x: page.seats[2].x; y: page.seats[2].y; handPlace: Qt.point(228, 56) }
            HokmSeat { id: right; place: 1; table: table; x: page.seats[1].x; y: page.seats[1].y; handPlace: Qt.point(112, 226) }
            HokmSeat { id: left; place: 3; table: table; x: page.seats[3].x; y: page.seats[3].y; handPlace: Qt.point(20, 226) }
            HokmSeat { id: own; place: 0; table: table; x: page.seats[0].x; y: page.seats[0].y; handPlace: Qt.point(66, 431); handSize: 1; choosesTrump: trumpPanel.active && waiting.choosing }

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
                            PassoreCard { id: own }
                        }
                    }
                }
            }
            Repeater {
                model: [right, opposite, left]
                HandNumber {
                    required property HokmSeat modelData
                    seat: modelData
                    place: modelData.handPlace
                    hand: modelData.hand
                }
            }
            TakeBackStrip {
                id: strip
                hand: own.hand
                x: 12
                y: 1540 + page.more
                width: 1056
                height: 330
                Component.onCompleted: own.hand.strip = strip
            }
            SceneObject {
                id: crown
                objectName: "Crown"
                active: false
                width: 92
                height: 73
                Picture {
                    anchors.fill: parent
                    source: "parts/crown"
                }
            }
            Chip {
                visible: table.isViewer
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1452 + page.more
                implicitHeight: 72
                text: "در حال تماشای بازی"
                size: Theme.secondarySize
            }
            TouchBlocker {
                objectName: "blocker"
                anchors.fill: parent
                visible: table.blocked
            }
            TrumpPanel {
                id: trumpPanel
                y: page.middle
                table: table
                waiting: waiting
                HokmeWaittingForPickHokme { id: waiting }
            }
            PointsFlight { gain: gain }
        }
        StartPage {
            arrow: start
            HokmeTurnPanel {
                id: start
                table: table
            }
        }
        VictoryPanel {
            id: victory
            table: table
            scores: middle
            network: network
            onHistory: menu.HistoryPanelActivity(true)
        }
        TableButton {
            objectName: "historyButton"
            visible: table.gameShown && !victory.active
            anchors { right: parent.right; rightMargin: 24 + width + 12 }
            y: 16
            icon: "ui/history"
            description: "دست‌های این دور"
            onClicked: menu.HistoryPanelActivity(true)
        }
        InGamePanel {
            isOnline: table.isOnline
            canTalk: loading.chatShown
            buttonsAbreast: page.isTall ? 3 : 2
        }
        HistoryPanel {
            table: table
            menu: menu
            HokmeMenu { id: menu }
        }
        LoadingPage {
            loading: loading
            picture: "games/hokm"
            tips: [
                "یارت روبه‌رویت نشسته است؛ دستی را که او می‌برد، با حکم نبُر.",
                "برگ‌های حکم را بشمار: سیزده تا بیشتر نیست.",
                "تیمی که زودتر هفت دست ببرد، برنده‌ی آن دور است.",
                "بردن هفت دست بدون باختن حتی یکی، «کُت» است و امتیاز بیشتری دارد.",
                "از خال زمین نداری؟ هر برگی آزاد است؛ حتی حکم."
            ]
            HokmeLoading {
                id: loading
                stepTime: 0.4
            }
        }
    }
}

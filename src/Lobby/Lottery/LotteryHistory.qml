import QtQuick
import Velk.App
import Velk.Lottery

//! The lotteries that are over, with their prizes and who won them.
Item {
    id: page

    //! How the prizes of an event come in.
    enum Entrance { Grow, Rise, Turn }

    required property LotteryHistoryManager history

    ListView {
        id: list
        anchors { fill: parent; topMargin: -24 }
        topMargin: 24
        bottomMargin: 48
        spacing: 32
        model: page.history.blocks
        delegate: IvoryCard {
            id: event

            required property var modelData
            required property int index
            readonly property var tone: [["#A98AFB", "#6A3FD0", "#43248F"], [Theme.ownTop, Theme.own, Theme.ownEdge], ["#4A8CEB", "#2A6FD0", "#2360B5"]][index % 3]
            readonly property int count: modelData.prizes.length
            readonly property real cell: (width - 24 - 354 - 16 - 24) / 2
            readonly property bool isShown: page.visible
            property int entrance: LotteryHistory.Grow

            signal entering

            onIsShownChanged: if (isShown) {
                entrance = Math.floor(Math.random() * 3);
                entering();
            }
            width: ListView.view.width
            height: count > 0 ? 790 : 240

            Surface {
                x: 16
                y: 16
                width: parent.width - 32
                height: 190
                radius: 36
                topColor: event.tone[0]
                color: event.tone[1]
                edge: 9
                edgeColor: event.tone[2]
                pattern: "#1AFFFFFF"
                ServerPicture {
                    id: game
                    visible: event.modelData.gameIcon
                    anchors { right: parent.right; rightMargin: 22 }
                    y: 20
                    width: visible ? 140 : 0
                    height: 140
                    path: event.modelData.gameIcon
                }
                Heading { anchors { right: game.left; rightMargin: 26 } y: 6; text: event.modelData.title; size: 50; color: "white" }
                NumberLabel {
                    anchors { right: game.left; rightMargin: 26 }
                    y: 106
                    value: event.modelData.startDate + " تا " + event.modelData.endDate
                    bold: false
                    size: 32
                    color: "white"
                }
                Picture { id: ticket; x: 26; y: 38; width: 100; height: 100; source: "currency/ticket" }
                NumberLabel { anchors { left: ticket.right; leftMargin: 14; verticalCenter: ticket.verticalCenter } value: event.modelData.ticketCount; size: 48; color: "white" }
            }
            Repeater {
                model: event.modelData.prizes
                Surface {
                    id: slot

                    required property var modelData
                    required property int index
                    readonly property bool won: modelData.isWon
                    readonly property bool first: index === 0
                    //! From 0 to 1, and a little beyond before it rests.
                    property real arrived: 0

                    objectName: "pastPrize"
                    // The first prize is as high as the four others
                    width: first ? 330 : event.cell
                    height: first ? 536 : 260
                    x: event.width - 24 - (first ? width : 346 + (1 + (index - 1) % 2) * event.cell + ((index - 1) % 2) * 16)
                    y: 224 + (index > 2 ? 276 : 0) + (event.entrance === LotteryHistory.Rise ? 50 * (1 - arrived) : 0)
                    radius: 36
                    color: won ? Theme.cardWhite : "#E3DBD3"
                    border: 4
                    borderColor: Theme.ivoryShade
                    scale: event.entrance === LotteryHistory.Rise ? 1 : arrived
                    rotation: event.entrance === LotteryHistory.Turn ? 45 * (1 - arrived) : 0
                    Component.onCompleted: arrival.start()
                    Connections {
                        target: event
                        function onEntering() {
                            arrival.stop();
                            slot.arrived = 0;
                            arrival.start();
                        }
                    }
                    SequentialAnimation {
                        id: arrival
                        PauseAnimation { duration: slot.index * 100 }
                        NumberAnimation { target: slot; property: "arrived"; to: 1; duration: 400; easing.type: Easing.OutBack }
                    }

                    ServerPicture {
                        anchors.horizontalCenter: parent.horizontalCenter
                        y: slot.first ? 30 : 14
                        width: slot.first ? 290 : 168
                        height: slot.first ? 290 : 150
                        path: slot.modelData.picture
                        opacity: slot.won ? 1 : 0.4
                    }
                    Avatar {
                        visible: slot.won
                        x: slot.first ? (parent.width - width) / 2 : 12
                        y: slot.first ? 296 : 84
                        width: slot.first ? 140 : 96
                        user: slot.modelData.winner
                        buttonAction: ProfileImage.ShowMiniProfile
                    }
                    Surface {
                        visible: !slot.won
                        x: 12
                        y: 96
                        width: 80
                        height: 80
                        radius: 40
                        color: "#7A7499"
                        Picture { anchors.centerIn: parent; width: 44; height: 44; source: "ui/lock"; tint: "white" }
                    }
                    Label {
                        x: 12
                        y: slot.first ? 446 : 186
                        width: parent.width - 24
                        text: slot.modelData.name
                        size: slot.first ? 38 : 32
                        bold: true
                        color: slot.won ? Theme.ink : Theme.inkSoft
                        horizontalAlignment: Text.AlignHCenter
                        fontSizeMode: Text.HorizontalFit
                        minimumPixelSize: Theme.smallestSize
                    }
                }
            }
        }
    }
    Label {
        visible: page.history.isLoading || page.history.isEmpty
        anchors.centerIn: parent
        text: page.history.isLoading ? "در حال دریافت تاریخچه…" : "هنوز لاتاری‌ای به پایان نرسیده"
        color: Theme.lilac
    }
}

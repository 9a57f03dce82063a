import QtQuick
import Velk.App
import Velk.Lottery

//! The event itself: banner, tickets, prizes with the way to them, and the way into a game.
Item {
    id: event

    required property LotteryEventController lottery
    readonly property bool isMulti: lottery.isMultiGame
    //! Moves from nothing to the event's progress when it is opened.
    property real shownProgress: lottery.progress
    //! Of what comes in, from 0 to 1.
    property real entrance: 1

    //! How far the part is that comes in between these two moments.
    function part(from: real, to: real): real {
        const t = Math.max(0, Math.min(1, (entrance - from) / (to - from))) - 1;
        return t * t * t + 1;
    }

    Component.onCompleted: if (lottery.hasLottery) arrival.restart()
    Connections {
        target: event.lottery
        function onOpened() { arrival.restart() }
    }
    ParallelAnimation {
        id: arrival
        NumberAnimation { target: event; property: "entrance"; from: 0; to: 1; duration: 900 }
        SequentialAnimation {
            PropertyAction { target: event; property: "shownProgress"; value: 0 }
            PauseAnimation { duration: 450 }
            NumberAnimation { target: event; property: "shownProgress"; to: event.lottery.progress; duration: 700; easing.type: Easing.OutCubic }
        }
        onFinished: event.shownProgress = Qt.binding(() => event.lottery.progress)
    }

    //! Something of the banner that flies in from its side.
    component Ornament: Picture {
        property int side: 1
        property real delay: 0
        readonly property real arrived: event.part(delay, delay + 0.5)
        opacity: arrived
        scale: 0.8 + 0.2 * arrived
        transform: Translate { x: side * 120 * (1 - arrived); y: 20 * (1 - arrived) }
    }

    Flickable {
        anchors { fill: parent; topMargin: -24; bottomMargin: 176 }
        contentHeight: content.height + 60
        boundsBehavior: Flickable.DragOverBounds
        Column {
            id: content
            width: parent.width
            topPadding: 24
            spacing: 22

            Surface {
                id: banner
                width: parent.width
                height: 350
                radius: Theme.cardRadius
                topColor: event.lottery.isEnded ? Theme.night500 : "#EC5A6F"
                color: event.lottery.isEnded ? Theme.night600 : Theme.pomegranate
                edge: 12
                edgeColor: event.lottery.isEnded ? Theme.night800 : Theme.pomegranateDeep
                pattern: "#1AFFFFFF"
                elevation: 2
                scale: 0.92 + 0.08 * event.part(0, 0.4)

                Picture { x: -40; y: -120; width: 560; height: 560; source: "parts/glow-saffron"; opacity: event.lottery.isEnded ? 0 : 0.75 }
                Ornament { x: 16; y: 128; width: 210; height: 150; source: "lottery/horn"; mirror: true; side: -1; delay: 0.03 }
                Ornament { x: 262; y: 128; width: 210; height: 150; source: "lottery/horn"; delay: 0.06 }
                Ornament { x: 22; y: 208; width: 120; height: 124; source: "rewards/gift-violet"; side: -1; delay: 0.09 }
                Ornament { x: 352; y: 208; width: 120; height: 124; source: "rewards/gift-turquoise"; delay: 0.12 }
                Picture { x: 114; y: 22; width: 266; height: 266; source: "currency/ticket"; scale: event.part(0, 0.5) }
                ServerPicture {
                    id: game
                    visible: event.lottery.gameIcon
                    anchors { right: parent.right; rightMargin: 28 }
                    y: 26
                    width: 112
                    height: 112
                    path: event.lottery.gameIcon
                }
                Chip {
                    visible: event.lottery.timerText
                    anchors { right: game.visible ? game.left : parent.right; rightMargin: game.visible ? 20 : 28; verticalCenter: game.verticalCenter }
                    implicitHeight: 76
                    icon: event.lottery.isEnded ? "" : "ui/timer"
                    text: event.lottery.timerText
                    size: 32
                }
                Label {
                    anchors { right: parent.right; rightMargin: 32 }
                    y: 138
                    width: Math.min(520, parent.width - 500)
                    height: 198
                    text: event.lottery.description
                    size: Theme.secondarySize
                    color: "white"
                    wrapMode: Text.Wrap
                    maximumLineCount: 3
                }
            }
            Row {
                id: counts
                width: parent.width
                layoutDirection: Qt.RightToLeft
                spacing: Theme.gutter
                opacity: event.part(0.18, 0.6)
                transform: Translate { y: 40 * (1 - counts.opacity) }

                component Count: Glass {
                    property string label
                    property string value
                    property int size: 56
                    height: 112
                    Label { id: caption; anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter } text: parent.label; size: 30; color: Theme.lilac }
                    NumberLabel {
                        anchors { left: parent.left; leftMargin: 28; right: caption.left; rightMargin: 12; verticalCenter: parent.verticalCenter }
                        value: parent.value
                        size: parent.size
                        color: Theme.saffronLight
                        horizontalAlignment: Text.AlignLeft
                        fontSizeMode: Text.HorizontalFit
                        minimumPixelSize: Theme.smallestSize
                    }
                }
                Count { objectName: "ownTickets"; width: parent.width * 0.44; label: "بلیت‌هایت در این لاتاری"; value: event.lottery.userTickets }
                Count { width: parent.width * 0.56 - Theme.gutter; label: "همه‌ی بلیت‌ها"; value: event.lottery.progressText.split("/").map(count => Theme.persianNumbers(Number(count))).join(" / "); size: 44 }
            }
            Column {
                id: ladder
                TutorialHighlightTarget.targetID: "lotteryPrizes"
                width: parent.width
                spacing: 18
                opacity: event.part(0.34, 0.9)
                transform: Translate { y: 40 * (1 - ladder.opacity) }
                Repeater {
                    model: event.lottery.prizes
                    LotteryPrizeItem {
                        id: row
                        required property var modelData
                        required property int index
                        readonly property int count: event.lottery.prizes.length
                        width: ladder.width
                        prize: modelData
                        gap: ladder.spacing
                        isLowest: index === count - 1
                        // Each prize has its own piece of the way, the main one the last
                        filled: Math.max(0, Math.min(1, event.shownProgress * count - (count - 1 - index)))
                        Connections {
                            target: event.lottery
                            function onLocksChanged() { row.prize = event.lottery.prizes[row.index] }
                        }
                    }
                }
            }
        }
    }
    Label {
        visible: !event.lottery.hasLottery
        anchors.centerIn: parent
        text: "الان لاتاری‌ای در جریان نیست"
        color: Theme.lilac
    }
    Surface {
        id: footer
        TutorialHighlightTarget.targetID: "lotteryPlay"
        // Of several games, there may be none that has a key
        visible: event.lottery.hasLottery && (!event.isMulti || event.lottery.gameKeys.length > 0)
        x: -Theme.margin
        y: parent.height - 208
        width: parent.width + 2 * Theme.margin
        height: 208 + radius
        radius: Theme.cardRadius
        topColor: "#2F2A6B"
        color: "#1B1840"
        lip: 5
        edgeColor: Theme.night500
        elevation: 3
        Button {
            objectName: "playLottery"
            visible: !event.isMulti
            x: Theme.margin
            y: 26
            width: parent.width - 2 * Theme.margin
            height: 152
            style: Theme.Green
            enabled: !event.lottery.isNotStarted
            icon: "ui/play"
            text: Words.menu.playWithTicket
            price: event.lottery.gameCost && "ورودی " + Theme.persianNumbers(Number(event.lottery.gameCost))
            size: 54
            onClicked: event.lottery.OpenGamePanel()
        }
        Row {
            visible: event.isMulti
            anchors.horizontalCenter: parent.horizontalCenter
            y: 36
            layoutDirection: Qt.RightToLeft
            spacing: Math.min(32, (parent.width - 2 * Theme.margin - 6 * 132) / 5)
            Repeater {
                model: event.lottery.gameKeys
                Picture {
                    id: key
                    required property var modelData
                    readonly property var art: ({ snake: "snakes", mench: "mensch", dooz: "tictactoe", hokm: "hokm", backgammoon: "backgammon", uno: "uno" })
                    objectName: "lottery-" + modelData.key
                    width: 132
                    height: 132
                    source: "games/" + art[modelData.key]
                    scale: press.pressed ? 0.94 : 1
                    Touch { id: press; onClicked: event.lottery.OpenGameInfoPage(key.modelData.id, key.modelData.key) }
                }
            }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Lottery

//! The lotteries on top of the games page, one banner at a time.
SceneObject {
    id: banners

    readonly property var tones: [["#EC5A6F", "#D9364F", "#9C1F37"], ["#A98AFB", "#6A3FD0", "#43248F"], [Theme.ownTop, Theme.own, Theme.ownEdge]]
    readonly property var tone: tones[Math.max(0, lotteries.currentIndex) % 3]

    implicitHeight: lotteries.count > 0 ? 326 : 0

    LotteryListDisplay {
        id: lotteries
        contentRoot: root
    }
    Item {
        visible: lotteries.count > 0
        width: parent.width
        height: 290

        Item {
            id: root
            width: parent.width
            height: parent.height

            Surface {
                id: banner
                TutorialHighlightTarget.targetID: "lotteryBanner"
                anchors.fill: parent
                radius: Theme.cardRadius
                topColor: lotteries.isFinished ? Theme.night500 : banners.tone[0]
                color: lotteries.isFinished ? Theme.night600 : banners.tone[1]
                edge: 12
                edgeColor: lotteries.isFinished ? Theme.night800 : banners.tone[2]
                elevation: 2
                pattern: "#1AFFFFFF"

                PressArea {
                    objectName: "lotteryBanner"
                    anchors.fill: parent
                    onPressed: point => lotteries.OnBeginDrag(point.x)
                    onDragEnded: point => lotteries.OnEndDrag(point.x)
                    onClicked: lotteries.OnDetailClicked()
                }
                // Within the banner, so that only its own place is drawn anew as it slides
                Item {
                    anchors { fill: parent; bottomMargin: banner.edge }
                    clip: true
                    Picture { x: -40; y: -110; width: 500; height: 500; source: "parts/glow-saffron"; opacity: 0.7 }
                }
                ServerPicture {
                    id: prize
                    objectName: "bannerPrize"
                    x: 40
                    y: 14
                    width: 320
                    height: 240
                    path: lotteries.prizeIcon
                }
                ServerPicture {
                    readonly property real rise: 20 * pulse.amount
                    x: 10
                    y: 150 - rise
                    width: 110
                    height: 110
                    rotation: rise / 5
                    path: lotteries.animationBanner
                    Pulse { id: pulse; running: lotteries.count > 0; period: 5000 }
                }
                ServerPicture {
                    id: game
                    visible: lotteries.gameIcon
                    anchors { right: parent.right; rightMargin: 32 }
                    y: 16
                    width: visible ? 76 : 0
                    height: 76
                    path: lotteries.gameIcon
                }
                Heading {
                    anchors { right: game.left; rightMargin: game.visible ? 20 : 12; left: prize.right; leftMargin: 8 }
                    y: 8
                    height: 88
                    text: lotteries.title
                    size: 56
                    color: "white"
                    fontSizeMode: Text.HorizontalFit
                    minimumPixelSize: Theme.bodySize
                }
                Button {
                    id: details
                    objectName: "lotteryDetails"
                    anchors { right: parent.right; rightMargin: 32 }
                    y: 166
                    width: 300
                    height: 96
                    style: Theme.Yellow
                    text: lotteries.isUpcoming ? "شروع نشده" : lotteries.isFinished ? "نتیجه" : "شرکت می‌کنم"
                    onClicked: lotteries.OnDetailClicked()
                }
                Chip {
                    objectName: "bannerTime"
                    anchors.right: details.right
                    y: 102
                    height: 52
                    icon: lotteries.isFinished ? "" : "ui/timer"
                    text: lotteries.timerText
                    size: Theme.smallestSize
                }
            }
        }
    }
    Row {
        visible: lotteries.count > 1
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        layoutDirection: Qt.RightToLeft
        spacing: 12
        Repeater {
            model: lotteries.count
            Rectangle {
                required property int index
                readonly property bool isCurrent: index === lotteries.currentIndex
                width: isCurrent ? 42 : 16
                height: 16
                radius: 8
                color: isCurrent ? Theme.saffron : Theme.night500
                Behavior on width { NumberAnimation { duration: Theme.tabTime } }
            }
        }
    }
}

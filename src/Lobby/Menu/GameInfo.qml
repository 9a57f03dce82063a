import QtQuick
import Velk.App
import Velk.Menu

//! The sheet about one game: banner, statistics that fold away, and the ways into a match.
Sheet {
    id: sheet

    required property PanelGameInfo panel
    // It rises each time it is shown, the first time too
    property bool ready: false

    function cost(price: string): string { return price ? "ورودی " + Theme.persianNumbers(Number(price)) : "" }

    bodyHeight: panel.sheetHeight
    tallest: 1530 // one card for all games, drawn once
    open: ready && panel.sceneObject.activeInScene
    Component.onCompleted: ready = true
    onClosed: panel.CloseButtonClick()

    Binding { target: sheet.panel; property: "closeHeightGameInfoFramePanel"; value: column.foldedHeight }
    Binding { target: sheet.panel; property: "closeHeightGameInfoFramePanelWithLottery"; value: column.foldedHeight }
    Binding { target: sheet.panel; property: "statisticsHeight"; value: statistics.fullHeight }

    Surface {
        x: 24
        y: 24
        width: parent.width - 48
        height: 280
        radius: 44
        // Until the banner has come
        topColor: Theme.violet
        color: Theme.violetDeep
        // The edge is the banner's own colour, darker
        component Banner: ServerPicture {
            width: parent.width
            path: sheet.panel.banner
            crop: true
            radius: 44
        }
        Banner { height: parent.height; opacity: 0.65 }
        Banner { height: parent.height - 10 }
    }
    ServerPicture {
        width: 310
        height: 310
        anchors { right: parent.right; rightMargin: 54 }
        y: -64
        path: sheet.panel.icon
    }
    Column {
        id: column

        readonly property real foldedHeight: y + height - statistics.height + 48

        x: 40
        y: 320
        width: parent.width - 80

        Item {
            width: parent.width
            height: 130
            Heading {
                anchors { right: parent.right; left: help.right; leftMargin: 24; rightMargin: 20; verticalCenter: parent.verticalCenter }
                text: sheet.panel.title
                size: 60
            }
            IconButton {
                id: help
                objectName: "help"
                x: 20
                z: sheet.panel.isGuiding ? 2 : 0
                anchors.verticalCenter: parent.verticalCenter
                icon: "ui/help"
                style: Theme.Blue
                description: "آموزش بازی"
                onClicked: sheet.panel.HelpButtonClick()
            }
        }
        Item {
            id: statistics

            readonly property real fullHeight: 334

            width: parent.width
            height: sheet.panel.isOpen ? fullHeight : 0
            opacity: sheet.panel.isOpen ? 1 : 0
            visible: height > 0
            Behavior on height { NumberAnimation { duration: Theme.sheetTime; easing.type: Easing.OutCubic } }
            Behavior on opacity { NumberAnimation { duration: Theme.sheetTime; easing.type: Easing.OutCubic } }

            GameStatistics {
                width: parent.width
                values: sheet.panel.statistics
            }
        }
        Item {
            width: parent.width
            height: 116
            Rectangle {
                anchors { left: parent.left; right: parent.right; verticalCenter: parent.verticalCenter }
                height: 3
                color: Theme.ivoryShade
            }
            Block {
                anchors.centerIn: parent
                width: 128
                height: 96
                style: Theme.Ivory
                Picture {
                    anchors { centerIn: parent; verticalCenterOffset: -4 }
                    width: 48
                    height: 48
                    source: "ui/down"
                    tint: Theme.ink
                    rotation: sheet.panel.isOpen ? 180 : 0
                    Behavior on rotation { NumberAnimation { duration: Theme.sheetTime; easing.type: Easing.OutCubic } }
                }
                Touch {
                    objectName: "showStats"
                    onClicked: sheet.panel.ShowStatsButtonClick()
                }
            }
        }
        LotteryRow {
            visible: sheet.panel.hasLottery
            width: parent.width
            panel: sheet.panel
            cost: sheet.cost(sheet.panel.lotteryCost)
        }
        Button {
            objectName: "online"
            visible: sheet.panel.canPlayOnline
            width: parent.width
            height: 180
            text: "بازی آنلاین"
            price: sheet.cost(sheet.panel.onlineCost)
            style: Theme.Green
            onClicked: sheet.panel.OnlineButtonClick()
        }
        Item {
            visible: sheet.panel.canPlayOnline && sheet.panel.canPlayOffline
            width: 1
            height: 28
        }
        Button {
            objectName: "offline"
            visible: sheet.panel.canPlayOffline
            width: parent.width
            height: sheet.panel.offlineCost ? 164 : 140
            text: "بازی با ربات"
            icon: "ui/bot"
            price: sheet.cost(sheet.panel.offlineCost)
            style: Theme.Blue
            onClicked: sheet.panel.OfflineButtonClick()
        }
    }
    Scrim {
        visible: sheet.panel.isGuiding
        anchors { topMargin: -sheet.height; bottomMargin: -200 }
        onClicked: sheet.panel.UserGuiderPanelCloseButtonClick()
        Label {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 700 }
            text: "آموزش این بازی را اینجا ببین"
            color: "white"
        }
    }
}

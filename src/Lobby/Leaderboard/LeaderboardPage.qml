import QtQuick
import Velk.App
import Velk.Host
import Velk.Leaderboard

//! The tab of the rankings.
SceneObject {
    id: page

    readonly property string mark: board.showsLevel ? "currency/star" : "currency/cup"

    anchors.fill: parent

    LeaderboardPanel { id: board }

    Segments {
        id: kinds
        objectName: "rankingKind"
        x: Theme.margin
        y: 16
        width: parent.width - 2 * Theme.margin
        options: [board.season || "فصل", "سطح"]
        currentIndex: board.showsLevel ? 1 : 0
        onSelected: (index) => board.showLevel(index === 1)
    }
    ListView {
        id: scopes
        objectName: "rankingGames"
        y: kinds.y + kinds.height + 16
        width: parent.width
        height: 104
        leftMargin: Theme.margin
        rightMargin: Theme.margin
        spacing: 16
        orientation: ListView.Horizontal
        layoutDirection: Qt.RightToLeft
        model: board.scopes
        delegate: Block {
            id: game

            required property var modelData
            required property int index
            readonly property bool isCurrent: index === board.scope

            objectName: "ranking" + index
            width: label.implicitWidth + (icon.visible ? 84 : 0) + 56
            height: 100
            style: isCurrent ? Theme.Turquoise : Theme.Night
            elevation: 0
            ServerPicture { id: icon; visible: path; anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 } width: 68; height: 68; path: game.modelData.icon }
            Heading {
                id: label
                anchors { right: icon.visible ? icon.left : parent.right; rightMargin: icon.visible ? 16 : 28 }
                y: game.faceCenter - height / 2
                text: game.modelData.name
                size: 34
                color: game.textColor
            }
            Touch { onClicked: board.selectScope(game.index) }
        }
    }
    ListView {
        id: list
        objectName: "ranking"
        x: Theme.margin
        y: scopes.y + scopes.height + 24
        width: parent.width - 2 * Theme.margin
        height: parent.height - y
        clip: true
        spacing: 16
        boundsBehavior: Flickable.DragOverBounds
        model: board.rows
        footer: Item { width: 1; height: 440 }
        delegate: Loader {
            id: place
            required property var modelData
            width: ListView.view.width
            sourceComponent: modelData.isGap ? gap : person
            Component { id: person; RankRow { width: place.width; entry: place.modelData; icon: page.mark } }
            Component { id: gap; Label { height: 44; text: "• • •"; color: Theme.lilac; horizontalAlignment: Text.AlignHCenter } }
        }
    }
    Column {
        visible: board.message
        anchors.centerIn: parent
        width: parent.width - 128
        spacing: 32
        Label { width: parent.width; text: board.message; color: Theme.lilac; size: Theme.sectionSize; wrapMode: Text.Wrap; horizontalAlignment: Text.AlignHCenter }
        Button { objectName: "loadRanking"; anchors.horizontalCenter: parent.horizontalCenter; text: "تلاش دوباره"; icon: "ui/refresh"; onClicked: board.reload() }
    }
    Label {
        visible: board.isLoading && !board.rows.length && !board.message
        anchors.centerIn: parent
        text: "در حال بارگذاری…"
        color: Theme.lilac
    }
    // The own row is always in sight, above the tabs
    Surface {
        visible: board.own.position !== undefined && !board.message
        x: 0
        y: parent.height - 188 - 34 - 208
        width: parent.width
        height: 480
        radius: Theme.cardRadius
        topColor: "#2F2A6B"
        color: "#1B1840"
        lip: 5
        edgeColor: Theme.night500
        elevation: 3
        RankRow { objectName: "ownRank"; x: Theme.margin; y: 26; width: parent.width - 2 * Theme.margin; entry: board.own; icon: page.mark }
    }
}

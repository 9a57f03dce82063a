import QtQuick
import Velk.App
import Velk.Host
import Velk.RewardWallet
import Velk.Menu

//! The daily gift and all games: the first two large, the others in fours.
SceneObject {
    id: page

    required property MainMenuPanel panel
    //! The page of the daily rewards.
    required property SceneObject dailyRewards

    // Touched before it was there: a game opens as soon as it is
    property GameTile awaited: null

    function choose(tile: GameTile) {
        awaited = tile.isThere ? null : tile;
        if (tile.isThere && activeInScene && panel.currentTab === MainMenuPanel.Games) icons.ButtonClick(tile.index);
    }

    PanelGameIcons { id: icons }
    DailyRewardsAttentionIndicator { id: attention; dailyRewardsPanel: page.dailyRewards }

    // Comes into view a little grown
    onActiveInSceneChanged: if (activeInScene) entrance.restart()
    ParallelAnimation {
        id: entrance
        NumberAnimation { target: content; property: "opacity"; from: 0; to: 1; duration: 250 }
        NumberAnimation { target: content; property: "scale"; from: 0.98; to: 1; duration: 250; easing.type: Easing.OutCubic }
    }

    Flickable {
        id: content
        anchors.fill: parent
        contentHeight: column.height + 300
        boundsBehavior: Flickable.DragOverBounds

        Column {
            id: column

            // Above the bar and its raised tab. On a broad screen the tiles stay small enough for everything to be seen at once, and on
            // a tall one there is more air between
            readonly property real room: content.height - 252
            readonly property real heightBesideTiles: 292 + (events.visible ? events.height + 26 : 0)
            readonly property real roomForTiles: room - heightBesideTiles
            //! The small games stand beside the large ones, where they would become tiny below them.
            readonly property bool isBroad: roomForTiles < 680 && content.width > 1100

            width: Math.min(content.width - 2 * Theme.margin, isBroad ? content.width : Math.max(900, roomForTiles))
            x: (content.width - width) / 2
            topPadding: 16
            spacing: Math.max(26, Math.min(64, 26 + (roomForTiles - width) / 4))

            Loader {
                id: events
                width: parent.width
                visible: height > 0
                source: FeatureTabs.page("events")
            }
            Row {
                width: parent.width
                layoutDirection: Qt.RightToLeft
                spacing: Theme.gutter
                DailyGift {
                    TutorialHighlightTarget.targetID: "DailyPrizeButton"
                    width: parent.width - rooms.width - parent.spacing
                    isWaiting: attention.hasPendingAttention
                    onChosen: page.panel.DailyRewardButtonClick()
                }
                Glass {
                    id: rooms
                    objectName: "rooms"
                    width: 264
                    height: 140
                    radius: Theme.rowRadius
                    Touch { onClicked: icons.RoomsButtonClick() }
                    Picture {
                        id: roomsIcon
                        width: 60
                        height: 60
                        anchors { right: parent.right; rightMargin: 24; verticalCenter: parent.verticalCenter }
                        source: "ui/friends"
                        tint: Theme.saffronLight
                    }
                    Heading {
                        anchors { right: roomsIcon.left; rightMargin: 20; verticalCenter: parent.verticalCenter }
                        text: "اتاق‌ها"
                        size: Theme.sectionSize
                        color: Theme.ivory
                    }
                }
            }
            Item {
                id: grid

                // Where the height is short the tiles give way before the banner does, and stand further apart
                readonly property real spare: Math.max(0, width - column.roomForTiles)
                readonly property real rowHeight: (column.roomForTiles + 110) / 2
                readonly property real largeSide: column.isBroad ? rowHeight - 76 : (width - spare - 40) / 2 - 16
                readonly property real smallStep: (width - largeSide - 48) / 4
                readonly property real smallSide: column.isBroad ? Math.min(smallStep - 28, rowHeight - 88) : (width - spare - 3 * 36 - 16) / 4
                readonly property real largeMargin: 8 + spare / 4
                readonly property int rest: Math.max(0, tiles.count - 2)

                //! Where a large game lies, and one of the others.
                function largePlace(index: int): point {
                    if (column.isBroad) return Qt.point(width - largeSide - 8, index * rowHeight);
                    return Qt.point(index === 0 ? width - largeSide - largeMargin : largeMargin, 0);
                }
                function smallPlace(index: int): point {
                    const row = Math.floor(index / 4);
                    if (column.isBroad)
                        return Qt.point((3 - index % 4) * smallStep + (smallStep - smallSide) / 2, row * rowHeight + (rowHeight - 88 - smallSide) / 2);
                    return Qt.point(width - 8 - smallSide - (index % 4) * (smallSide + 36 + spare / 3), largeSide + 76 + row * (smallSide + 72));
                }

                width: parent.width
                height: column.isBroad ? Math.max(2, Math.ceil(rest / 4)) * rowHeight : largeSide + 64 + Math.ceil(rest / 4) * (smallSide + 72)

                Repeater {
                    id: tiles
                    model: icons.games
                    delegate: GameTile {
                        id: game

                        readonly property point place: large ? grid.largePlace(index) : grid.smallPlace(index - 2)

                        large: index < 2
                        width: large ? grid.largeSide : grid.smallSide
                        x: place.x
                        y: place.y
                        TutorialHighlightTarget.targetID: large ? "gameTiles" : ""
                        onChosen: page.choose(game)
                        onIsThereChanged: if (page.awaited === game) page.choose(game)
                    }
                }
            }
        }
    }
}

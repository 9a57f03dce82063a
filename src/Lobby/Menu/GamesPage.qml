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

            width: Math.min(content.width - 2 * Theme.margin, Math.max(900, room - heightBesideTiles))
            x: (content.width - width) / 2
            topPadding: 16
            spacing: Math.max(26, Math.min(64, 26 + (room - heightBesideTiles - width) / 4))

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
                readonly property real spare: Math.max(0, Math.min(56, width - (column.room - column.heightBesideTiles)))
                readonly property real largeSide: (width - spare - 40) / 2 - 16
                readonly property real smallSide: (width - spare - 3 * 36 - 16) / 4
                readonly property real largeMargin: 8 + spare / 4
                readonly property int rest: Math.max(0, tiles.count - 2)

                width: parent.width
                height: largeSide + 64 + Math.ceil(rest / 4) * (smallSide + 72)

                Repeater {
                    id: tiles
                    model: icons.games
                    delegate: GameTile {
                        id: game

                        readonly property int place: index - 2

                        large: index < 2
                        width: large ? grid.largeSide : grid.smallSide
                        x: large ? (index === 0 ? grid.width - width - grid.largeMargin : grid.largeMargin)
                                 : grid.width - 8 - width - (place % 4) * (width + 36 + grid.spare / 3)
                        y: large ? 0 : grid.largeSide + 76 + Math.floor(place / 4) * (width + 72)
                        TutorialHighlightTarget.targetID: large ? "gameTiles" : ""
                        onChosen: page.choose(game)
                        onIsThereChanged: if (page.awaited === game) page.choose(game)
                    }
                }
            }
        }
    }
}

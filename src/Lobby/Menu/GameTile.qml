import QtQuick
import Velk.App
import Velk.Menu

//! One game of the main menu: large with a plate, or small with its name below.
Item {
    id: tile

    required property string title
    required property string icon
    required property int cover
    required property bool hasLottery
    required property int index
    property bool large: false

    signal chosen

    readonly property bool playable: cover === GameList.Open
    readonly property real side: width

    implicitHeight: large ? side + 52 : side + 64
    objectName: "game" + index

    // They come in one after the other
    readonly property bool isThere: arrival.done
    enabled: opacity > 0
    opacity: 0
    scale: 0.85
    SequentialAnimation {
        id: arrival
        property bool done: false
        running: true
        onFinished: done = true
        PauseAnimation { duration: Math.max(0, tile.index) * 100 }
        ParallelAnimation {
            NumberAnimation { target: tile; property: "opacity"; to: 1; duration: 500; easing.type: Easing.OutCubic }
            NumberAnimation { target: tile; property: "scale"; to: 1; duration: 500; easing.type: Easing.OutBack }
        }
    }

    Item {
        id: body
        width: tile.side
        height: tile.side
        scale: touch.pressed ? 0.96 : 1
        Behavior on scale { NumberAnimation { duration: Theme.releaseTime; easing.type: Easing.OutQuad } }

        ServerPicture {
            anchors.fill: parent
            path: tile.icon
            opacity: tile.playable ? 1 : 0.45
        }
        Loader {
            active: !tile.playable
            anchors.centerIn: parent
            anchors.verticalCenterOffset: tile.large ? -40 : -4
            sourceComponent: Chip {
                readonly property var look: ({
                    [GameList.ComingSoon]: [Words.menu.comingSoon, "ui/timer"],
                    [GameList.InWork]: [Words.menu.inWork, "ui/settings"]
                }[tile.cover] ?? [Words.menu.closed, "ui/lock"])
                text: look[0]
                icon: tile.large ? look[1] : ""
                color: Theme.night900
                size: tile.large ? 34 : Theme.smallestSize
            }
        }
        Loader {
            active: tile.hasLottery
            x: -12
            y: -14
            sourceComponent: Picture {
                width: tile.large ? 120 : 76
                height: width
                source: "currency/ticket"
            }
        }
    }
    Loader {
        active: tile.large
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom }
        sourceComponent: IvoryCard {
            width: tile.side * 0.77
            height: 100
            radius: Theme.inputRadius
            edge: 10
            elevation: 1
            Heading {
                anchors { fill: parent; bottomMargin: 10; leftMargin: 20; rightMargin: 20 }
                text: tile.title
                size: 46
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: Theme.captionSize
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
    Heading {
        readonly property bool isLong: text.length > 14
        visible: !tile.large
        width: tile.side + 20
        x: -10
        y: tile.side
        height: isLong ? 78 : 60
        text: tile.title
        size: isLong ? Theme.smallestSize : 34
        wrapMode: isLong ? Text.Wrap : Text.NoWrap
        elide: isLong ? Text.ElideNone : Text.ElideRight
        lineHeight: isLong ? 0.66 : 1
        fontSizeMode: isLong ? Text.FixedSize : Text.HorizontalFit
        minimumPixelSize: Theme.smallestSize
        color: tile.playable ? Theme.ivory : Theme.lilac
        horizontalAlignment: Text.AlignHCenter
    }
    Touch {
        id: touch
        enabled: tile.playable
        onClicked: tile.chosen()
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Rewards

//! One day of the calendar; the whole block is its button.
SceneObject {
    id: block

    required property DailyCalendarPanelController panel
    required property int day
    readonly property bool large: width > 300
    readonly property bool today: view.isHighlighted
    readonly property bool claimed: view.isClaimed
    readonly property color textColor: today ? Theme.inkGold : "white"

    objectName: "day" + day
    z: today ? 1 : 0

    DailyCalendarDayBlockView {
        id: view
        panel: block.panel
        dayNumber: block.day
        visualRoot: body
        highlighter: frame
        checkIcon: check
    }
    Item {
        id: body
        anchors.fill: parent
        // What is scaled to nothing would take touches anywhere on the screen
        enabled: scale > 0

        Picture {
            visible: block.today
            anchors.centerIn: parent
            width: block.width * 2.1
            height: width
            source: "parts/glow-saffron"
        }
        Surface {
            anchors.fill: parent
            radius: 42
            topColor: block.today ? "#FFDB7E" : block.claimed ? "#2F6E6B" : block.large ? "#7A52E0" : Theme.night500
            color: block.today ? Theme.saffron : block.claimed ? "#1C4D55" : block.large ? "#5431AE" : Theme.night600
            edge: 12
            edgeColor: block.today ? Theme.saffronDeep : block.claimed ? "#123940" : block.large ? "#351C7C" : Theme.night800
            pattern: block.large ? "#14FFFFFF" : "transparent"
            elevation: 1
        }
        Surface {
            id: frame
            visible: block.today
            anchors { fill: parent; margins: -10 }
            radius: 52
            border: 12
            borderColor: "#FFF3C4"
        }
        NumberLabel {
            x: block.large ? block.width - width - 44 : (block.width - width) / 2
            y: block.large ? 70 : 10
            value: "روز " + block.day
            size: block.large ? 38 : Theme.secondarySize
            color: block.today ? Theme.inkGold : block.claimed ? "#BFE9E4" : Theme.lilac
        }
        Picture {
            id: prize
            visible: !block.claimed
            x: 20
            y: block.large ? 22 : 66
            width: block.large ? Math.min(280, block.width - 220) : block.width - 40
            height: block.large ? parent.height - 56 : parent.height - 162
            source: PrizeArt.pack(view.mainUnit, view.value)
        }
        NumberLabel {
            x: block.large ? block.width - width - 40 : (block.width - width) / 2
            y: block.large ? 124 : parent.height - 102
            width: block.large ? block.width - 44 - prize.x - prize.width : implicitWidth
            fontSizeMode: block.large ? Text.HorizontalFit : Text.FixedSize
            minimumPixelSize: Theme.secondarySize
            value: view.value
            size: block.large ? 72 : 46
            color: block.textColor
        }
        Surface {
            id: check
            visible: block.claimed
            x: block.large ? 90 : (block.width - width) / 2
            y: 88
            width: 116
            height: 116
            radius: 58
            topColor: "#97D45E"
            color: Theme.success
            border: 6
            borderColor: "white"
            elevation: 1
            Picture { anchors.centerIn: parent; width: 72; height: 72; source: "ui/check"; tint: "white" }
        }
        Surface {
            visible: view.isLocked
            x: 12
            y: 12
            width: 48
            height: 48
            radius: 18
            color: Theme.well
            Picture { anchors.centerIn: parent; width: 30; height: 30; source: "ui/lock"; tint: Theme.lilac }
        }
        Touch { onClicked: view.claim() }
    }
}

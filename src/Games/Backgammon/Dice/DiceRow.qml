import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Host

//! The four dice of a side, and their roll.
SceneObject {
    id: row

    required property int seat
    property bool isDark: false
    readonly property bool rolling: roll.rolling
    //! Either of the two dice can go first.
    property bool hasChoice: false
    //! Dice roll where these lie.
    property bool inTheWay: false

    objectName: "Dices" + seat

    BackgamonDiceAnimation {
        id: roll
        seat: row.seat
    }
    Row {
        anchors.centerIn: parent
        visible: !roll.rolling && !row.inTheWay
        spacing: 8
        Repeater {
            model: 4
            Row {
                id: cell
                required property int index
                spacing: 8
                Column {
                    visible: cell.index === 1 && row.hasChoice
                    anchors.verticalCenter: parent.verticalCenter
                    Picture { width: 44; height: 44; source: "ui/forward"; tint: Theme.inkGold }
                    Picture { width: 44; height: 44; source: "ui/back"; tint: Theme.inkGold }
                }
                Dice {
                    seat: row.seat
                    place: cell.index
                    isDark: row.isDark
                }
            }
        }
    }
    Repeater {
        model: roll.rolling ? 2 : 0
        Picture {
            required property int index
            readonly property int face: Math.floor(roll.progress * 11 + index * 3) % 6 + 1
            width: 92
            height: 92
            x: row.width / 2 - 46 + (index ? 60 : -60) + (1 - roll.progress) * (index ? 190 : 120)
            y: row.height / 2 - 46 - Math.abs(Math.sin(roll.progress * 9.42)) * 90 * (1 - roll.progress)
            rotation: (1 - roll.progress) * (index ? 500 : -420)
            source: (row.isDark ? "dice/dark-" : "dice/ivory-") + face
        }
    }
}

import QtQuick
import Velk.App
import Velk.Settings

//! Music and sounds, put into force by the button. The drum plays along with the music and is pale without it.
Item {
    id: page

    required property PanelSoundSetting panel

    //! The whole line is the target.
    component Line: Surface {
        id: line

        required property string icon
        required property string text
        required property color tone
        required property bool checked

        signal clicked

        width: parent.width
        height: 200
        radius: Theme.rowRadius
        color: Theme.cardWhite
        border: 4
        borderColor: Theme.ivoryShade

        Surface {
            id: block
            width: 128
            height: 128
            radius: 42
            anchors { right: parent.right; rightMargin: 32; verticalCenter: parent.verticalCenter }
            topColor: line.checked ? Qt.lighter(line.tone, 1.2) : "#A39DBF"
            color: line.checked ? line.tone : "#8D87AE"
            edge: 10
            edgeColor: line.checked ? Qt.darker(line.tone, 1.5) : "#57517A"

            Picture { anchors { centerIn: parent; verticalCenterOffset: -5 } width: 76; height: 76; source: line.icon; tint: "white" }
        }
        Heading {
            anchors { right: block.left; left: thumb.right; rightMargin: 32; leftMargin: 48; verticalCenter: parent.verticalCenter }
            text: line.text
            size: 46
        }
        Switch {
            id: thumb
            anchors { left: parent.left; leftMargin: 36; verticalCenter: parent.verticalCenter }
            scale: 1.2
            transformOrigin: Item.Left
            checked: line.checked
            enabled: false
        }
        Touch { onClicked: line.clicked() }
    }

    Ground { anchors.fill: parent }
    Picture {
        anchors.centerIn: drum
        width: 1300
        height: 1300
        source: "parts/rays"
        opacity: page.panel.music ? 0.4 : 0
        Behavior on opacity { NumberAnimation { duration: 250 } }
    }
    Picture { anchors.centerIn: drum; width: 1000; height: 1000; source: "parts/glow-violet" }
    Header {
        title: Words.menu.soundAndMusic
        onBack: page.panel.BackButtonClick()
    }
    Picture {
        id: drum
        // Between the header and the card, whatever the phone's height
        anchors.horizontalCenter: parent.horizontalCenter
        height: Math.min(663, card.y - 260)
        width: height * 1.056
        y: 160 + (card.y - 160 - height) / 2
        source: "settings/sound"
        opacity: page.panel.music ? 1 : 0.5
        Behavior on opacity { NumberAnimation { duration: 250 } }
    }
    IvoryCard {
        id: card
        x: Theme.margin
        y: save.y - height - 120
        width: parent.width - 2 * Theme.margin
        height: lines.height + 96
        radius: Theme.dialogRadius
        edge: 14
        elevation: 3
        patterned: true

        Column {
            id: lines
            x: 40
            y: 40
            width: parent.width - 80
            spacing: 24

            Line {
                objectName: "music"
                icon: checked ? "ui/music" : "ui/music-off"
                text: Words.menu.music
                tone: Theme.violet
                checked: page.panel.music
                onClicked: page.panel.music = !page.panel.music
            }
            Line {
                objectName: "soundEffect"
                icon: checked ? "ui/sound-on" : "ui/sound-off"
                text: Words.menu.sounds
                tone: Theme.turquoise
                checked: page.panel.soundEffect
                onClicked: page.panel.soundEffect = !page.panel.soundEffect
            }
        }
    }
    Button {
        id: save
        objectName: "save"
        x: Theme.margin
        anchors { bottom: parent.bottom; bottomMargin: 72 }
        width: parent.width - 2 * Theme.margin
        height: 164
        text: Words.menu.save
        icon: "ui/check"
        style: Theme.Green
        onClicked: {
            page.panel.SaveDate();
            page.panel.BackButtonClick();
        }
    }
}

import QtQuick
import Velk.App
import Velk.Uno

//! A wild card asks for the colour to follow.
Item {
    id: page

    required property UnoTable middle

    anchors.fill: parent
    visible: middle.askingFace

    component Colour: Block {
        id: colour
        required property string name
        //! As the table calls it.
        required property string letter
        objectName: "colour" + letter
        width: 386
        height: 264
        press: touch.pressed ? 1 : 0
        Touch {
            id: touch
            onClicked: page.middle.ChangeTableColor(colour.letter)
        }
        Picture {
            width: 130
            height: 130
            x: (colour.width - width) / 2
            y: 24
            source: "uno/colour"
            tint: colour.textColor
            opacity: 0.95
        }
        BlockLabel {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 158
            text: colour.name
            block: colour
        }
    }

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
    }
    MouseArea { anchors.fill: parent }
    IvoryCard {
        id: board
        anchors.centerIn: parent
        anchors.verticalCenterOffset: 100
        width: 908
        height: 880
        radius: Theme.dialogRadius
        edge: 14
        elevation: 3
        patterned: true
        NumberAnimation on scale {
            running: page.visible
            from: 0
            to: 1
            duration: 500
            easing.type: Easing.OutBack
        }

        Picture {
            x: 354
            y: -182
            width: 200
            height: 280
            source: page.middle.askingFace
        }
        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 128
            text: "چه رنگی؟"
        }
        Grid {
            x: 56
            y: 250
            columns: 2
            spacing: 24
            layoutDirection: Qt.RightToLeft
            Colour { name: "قرمز"; letter: "R"; style: Theme.Red }
            Colour { name: "زرد"; letter: "Y"; style: Theme.Yellow }
            Colour { name: "سبز"; letter: "G"; style: Theme.Green }
            Colour { name: "آبی"; letter: "B"; style: Theme.Blue }
        }
    }
}

import QtQuick
import Velk.App
import Velk.DevTools

//! Plays each effect and each piece of music.
Item {
    id: page

    component Choice: Button {
        width: (page.width - 2 * Theme.margin - 32) / 3
        height: 104
        size: Theme.captionSize
    }

    Flickable {
        anchors { fill: parent; topMargin: 16 }
        contentHeight: all.height + 64
        clip: true
        Column {
            id: all
            x: Theme.margin
            width: parent.width - 2 * Theme.margin
            spacing: 40
            Grid {
                columns: 3
                spacing: 16
                Repeater {
                    model: DeveloperLists.effects()
                    delegate: Choice {
                        required property string modelData
                        text: modelData
                        onClicked: DeveloperLists.play(modelData)
                    }
                }
            }
            Grid {
                columns: 3
                spacing: 16
                Repeater {
                    model: DeveloperLists.tracks()
                    delegate: Choice {
                        required property string modelData
                        text: modelData
                        style: Theme.Blue
                        onClicked: DeveloperLists.playMusic(modelData)
                    }
                }
                Choice {
                    text: "سکوت"
                    style: Theme.Red
                    onClicked: DeveloperLists.playMusic("")
                }
            }
        }
    }
}

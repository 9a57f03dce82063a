import QtQuick
import Velk.App
import Velk.Profile

//! The older profile page: portrait, facts, and a row for each game.
Item {
    id: page

    required property PanelViewProfile panel

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    Header {
        title: "پروفایل"
        onBack: page.panel.BackButtonClick()
    }
    Avatar {
        id: face
        width: 250
        y: 170
        anchors.horizontalCenter: parent.horizontalCenter
        user: page.panel.user
    }
    Label {
        id: who
        anchors { top: face.bottom; topMargin: 16; horizontalCenter: parent.horizontalCenter }
        text: face.userName
        size: Theme.titleSize
        bold: true
        color: Theme.ivory
    }
    Row {
        visible: !page.panel.isOwn
        anchors { top: who.bottom; horizontalCenter: parent.horizontalCenter }
        spacing: 24
        Picture { width: 64; height: 64; source: page.panel.muted ? "ui/mute" : "ui/sound-on"; tint: Theme.lilac }
        Picture { width: 64; height: 64; source: page.panel.favourite ? "ui/favourite" : "ui/favourite-off"; tint: Theme.saffron }
    }
    ListView {
        anchors { left: parent.left; right: parent.right; top: who.bottom; bottom: parent.bottom; margins: Theme.margin; topMargin: 96 }
        clip: true
        spacing: 16
        model: page.panel.games
        delegate: ListRow {
            id: row
            required property var modelData
            width: ListView.view.width
            name: modelData.name
            detail: modelData.won + "  " + modelData.played
            picture: ServerPicture { width: 120; height: 120; radius: 26; source: "ui/play"; path: row.modelData.icon }
            action: NumberLabel { value: row.modelData.level; size: Theme.sectionSize }
        }
    }
}

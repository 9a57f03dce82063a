import QtQuick
import Velk.App
import Velk.Rooms

//! The games, each leading to the pages that explain it.
Item {
    id: page

    required property HelpPanel panel

    Ground { anchors.fill: parent }
    ListView {
        objectName: "helpGames"
        anchors { fill: parent; topMargin: header.height; leftMargin: Theme.margin; rightMargin: Theme.margin }
        clip: true
        spacing: 16
        topMargin: 16
        bottomMargin: 64
        model: page.panel.games
        delegate: ListRow {
            id: row
            required property var modelData
            required property int index
            objectName: "help" + index
            width: ListView.view.width
            name: modelData.name
            picture: ServerPicture { width: 112; height: 112; radius: 28; path: row.modelData.icon }
            action: Picture { width: 48; height: 48; source: "ui/forward"; tint: Theme.inkSoft }
            onClicked: page.panel.ShowTutorial(index)
        }
    }
    Header {
        id: header
        title: Words.menu.help
        onBack: page.panel.BackButtonClick()
    }
}

import QtQuick
import Velk.App
import Velk.Rooms

//! The games of the catalogue; a tap opens the form of a room with all of its items.
Item {
    id: page

    //! A page of the lobby is shown now.
    signal movedOn

    AllRoomSettings { id: settings }
    GridView {
        anchors { fill: parent; topMargin: 16; leftMargin: Theme.margin; rightMargin: Theme.margin - 16 }
        cellWidth: width / 2
        cellHeight: 128
        model: settings.games
        delegate: Button {
            required property var modelData

            objectName: "settings " + modelData.id
            width: GridView.view.cellWidth - 16
            height: 112
            text: modelData.name
            icon: modelData.isOnline ? "ui/friends" : "ui/bot"
            style: modelData.isOnline ? Theme.Green : Theme.Blue
            onClicked: if (settings.open(modelData.id)) page.movedOn()
        }
    }
}

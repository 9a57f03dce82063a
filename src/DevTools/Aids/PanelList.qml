import QtQuick
import Velk.App
import Velk.DevTools

//! Every panel of the lobby; a tap shows it alone, below this menu.
Item {
    ListView {
        anchors { fill: parent; topMargin: 16; leftMargin: Theme.margin; rightMargin: Theme.margin }
        spacing: 16
        model: DeveloperLists.panels()
        delegate: Button {
            required property string modelData

            width: ListView.view.width
            height: 108
            text: modelData
            onClicked: DeveloperLists.showPanel(modelData)
        }
    }
}

import QtQuick
import Velk.App
import Velk.Host

//! The lobby's first page: a welcome and the way to the table.
SceneObject {
    id: page

    readonly property PanelBase panel: panel

    WelcomeArt { anchors.fill: parent }
    Button {
        width: 620
        height: 164
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 260 }
        style: Theme.Green
        text: "بنشین سر میز"
        icon: "ui/play"
        onClicked: panel.openTable()
    }

    FirstPanel {
        id: panel
        typePanel: PanelType.PanelMainMenu20
    }
}

import QtQuick
import Velk.App

//! The frame of the settings' pages.
Item {
    id: page

    required property PanelBase panel
    property string title
    default property alias content: column.data

    Ground { anchors.fill: parent }
    Header {
        title: page.title
        onBack: page.panel.BackButtonClick()
    }
    Column {
        id: column
        x: Theme.margin
        y: 200
        width: parent.width - 2 * Theme.margin
        spacing: 20
    }
}

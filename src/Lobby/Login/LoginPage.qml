import QtQuick
import Velk.App
import Velk.Login

//! The frame of the login pages: ground, title with the way back, and a column of fields and buttons.
Item {
    id: page

    required property SignInPanel panel
    property string title
    property string hint
    default property alias content: column.data

    Ground { anchors.fill: parent }
    Header {
        title: page.title
        onBack: page.panel.BackButtonClick()
    }
    Column {
        id: column
        y: 240
        x: (parent.width - width) / 2
        width: Math.min(860, parent.width - 2 * 64)
        spacing: 32
        Label {
            width: parent.width
            text: page.hint
            color: Theme.lilac
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
        }
    }
}

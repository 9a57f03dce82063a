import QtQuick
import Velk.App
import Velk.DevTools

//! The log of this page.
Glass {
    LogTail { id: tail }

    ListView {
        anchors { fill: parent; margins: 24 }
        clip: true
        spacing: 8
        model: tail.lines
        delegate: Text {
            required property string modelData

            width: ListView.view.width
            text: modelData
            textFormat: Text.StyledText
            wrapMode: Text.Wrap
            font: Theme.bodyFont(Theme.smallestSize)
            color: Theme.ivory
        }
    }
}

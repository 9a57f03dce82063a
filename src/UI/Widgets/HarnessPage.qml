import QtQuick
import Velk.App

//! A button for each test of an API harness; the answers are in the log.
ListView {
    id: page

    required property ApiHarness harness

    anchors { fill: parent; margins: Theme.margin }
    spacing: 16
    model: harness.captions
    delegate: Button {
        required property string modelData
        required property int index
        width: ListView.view.width
        height: 108
        text: modelData
        style: Theme.Night
        onClicked: page.harness.run(index)
    }
}

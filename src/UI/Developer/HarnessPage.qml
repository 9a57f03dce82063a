import QtQuick
import Velk.App

//! The settings of an API harness and a button for each of its tests; the answers are in the log.
ListView {
    id: page

    required property ApiHarness harness

    anchors { fill: parent; margins: Theme.margin }
    spacing: 16
    header: Column {
        width: page.width
        bottomPadding: 32
        spacing: 12
        Repeater {
            model: page.harness.settings
            delegate: Item {
                id: setting
                required property string modelData
                width: page.width
                height: field.height
                Label {
                    anchors { left: parent.left; right: field.left; verticalCenter: parent.verticalCenter }
                    text: setting.modelData
                    horizontalAlignment: Text.AlignLeft
                    size: Theme.secondarySize
                    color: Theme.ivory
                }
                InputField {
                    id: field
                    property bool valid: true
                    objectName: setting.modelData
                    anchors.right: parent.right
                    width: 0.5 * parent.width
                    pill: true
                    error: valid ? "" : "?"
                    Component.onCompleted: text = page.harness.setting(setting.modelData)
                    onTextChanged: valid = page.harness.change(setting.modelData, text)
                }
            }
        }
    }
    model: harness.captions
    delegate: Button {
        required property string modelData
        required property int index
        objectName: modelData
        width: ListView.view.width
        height: 108
        text: modelData
        style: Theme.Night
        onClicked: page.harness.run(index)
    }
}

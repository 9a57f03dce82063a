import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Which server the app talks to.
SceneObject {
    id: page

    anchors.fill: parent

    DebugNetworkConfigPanel { id: panel }

    component Fact: Column {
        property alias name: caption.text
        property alias value: words.text

        width: parent.width
        Label { id: caption; size: Theme.captionSize; color: Theme.lilac }
        Label { id: words; width: parent.width; color: Theme.ivory; maximumLineCount: 1; horizontalAlignment: Text.AlignLeft }
    }
    component Entry: InputField {
        required property string key

        objectName: key
        onTextChanged: {
            const typed = panel.inputs;
            typed[key] = text;
            panel.inputs = typed;
        }
        Component.onCompleted: textChanged()
        Connections {
            target: panel
            function onInputsChanged() {
                if (panel.inputs[key] === "" && text) text = "";
            }
        }
    }

    Flickable {
        anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }
        contentHeight: all.height + 64
        clip: true

        Column {
            id: all
            width: parent.width
            spacing: Theme.gutter

            Flow {
                width: parent.width
                spacing: 16
                Repeater {
                    model: panel.serverButtons
                    delegate: Button {
                        required property var modelData
                        required property int index
                        objectName: modelData.name
                        height: 108
                        text: modelData.name
                        style: Qt.colorEqual(modelData.color, panel.selectedColor) ? Theme.Green : Theme.Night
                        onClicked: panel.SelectServer(index)
                    }
                }
            }
            Fact { name: "Server"; value: panel.currentServerText }
            Fact { name: "Web API"; value: panel.webApiText }
            Fact { name: "Socket"; value: panel.socketText }

            Entry { key: "environmentName"; placeholder: "Name"; width: parent.width }
            Repeater {
                model: [
                    { key: "webApi", name: "Web API" }, { key: "socket", name: "Socket" },
                    { key: "asset", name: "Pictures" }, { key: "analytics", name: "Analytics" }
                ]
                delegate: Row {
                    id: endpoint

                    required property var modelData

                    width: all.width
                    spacing: 16
                    Entry {
                        key: endpoint.modelData.key + "Address"
                        placeholder: endpoint.modelData.name
                        width: parent.width - 216
                    }
                    Entry {
                        key: endpoint.modelData.key + "Port"
                        placeholder: "Port"
                        width: 200
                    }
                }
            }
            Button {
                objectName: "addEnvironment"
                width: parent.width
                style: Theme.Green
                text: "Add and use"
                onClicked: panel.AddNewEnvironment()
            }
            Button {
                objectName: "clearDebugData"
                width: parent.width
                style: Theme.Night
                text: "Clear all data"
                onClicked: panel.ClearDebugData()
            }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Attribution
import Velk.Host

//! What becomes of the app's attribution events.
SceneObject {
    id: page

    anchors.fill: parent

    AttributionBench { id: bench }
    SceneObject { id: cube; active: false; Cube {} }

    component Words: Label {
        width: parent.width
        color: Theme.ivory
        horizontalAlignment: Text.AlignLeft
        wrapMode: Text.Wrap
    }

    Flickable {
        anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }
        contentHeight: all.height + 64
        clip: true

        Column {
            id: all
            width: parent.width
            spacing: Theme.gutter

            Words { objectName: "hubState"; text: bench.state + ": " + bench.queue }
            Repeater {
                model: bench.providers
                delegate: Glass {
                    id: provider
                    required property var modelData
                    width: all.width
                    implicitHeight: facts.height + 48
                    radius: Theme.rowRadius
                    Column {
                        id: facts
                        anchors { left: parent.left; right: again.left; margins: 32; verticalCenter: parent.verticalCenter }
                        Words { text: provider.modelData.name + ": " + provider.modelData.state + ", " + provider.modelData.queued + " queued" }
                        Words { visible: text; text: provider.modelData.detail; size: Theme.captionSize; color: Theme.lilac }
                    }
                    Button {
                        id: again
                        objectName: "retry " + provider.modelData.name
                        anchors { right: parent.right; rightMargin: 24; verticalCenter: parent.verticalCenter }
                        width: 200
                        height: 96
                        style: Theme.Night
                        text: "Retry"
                        onClicked: bench.retry(provider.modelData.name)
                    }
                }
            }
            Repeater {
                model: bench.purposes
                delegate: SettingsRow {
                    id: purpose
                    required property var modelData
                    required property int index
                    width: all.width
                    icon: "ui/shield"
                    text: modelData.name + (modelData.known ? "" : " (undecided)")
                    onClicked: bench.setGranted(index, !modelData.granted)
                    Switch {
                        objectName: "consent " + purpose.modelData.name
                        checked: purpose.modelData.granted
                        onClicked: bench.setGranted(purpose.index, !purpose.modelData.granted)
                    }
                }
            }
            Row {
                spacing: 16
                InputField { id: name; objectName: "eventName"; width: (all.width - 16) / 2; text: "test_event"; placeholder: "Event" }
                Button {
                    objectName: "cube"
                    width: name.width
                    height: name.height
                    enabled: !cube.active
                    style: Theme.Night
                    text: "Test the SDK"
                    onClicked: cube.active = true
                }
            }
            Row {
                spacing: 16
                Button {
                    objectName: "route"
                    width: (all.width - 16) / 2
                    style: Theme.Night
                    text: "Where does it go?"
                    onClicked: bench.route(name.text)
                }
                Button {
                    objectName: "track"
                    width: (all.width - 16) / 2
                    style: Theme.Green
                    text: "Track it"
                    onClicked: bench.track(name.text)
                }
            }
            Words { objectName: "answer"; text: bench.answer }
            Words { text: bench.recent; size: Theme.captionSize; color: Theme.lilac }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Tutorials

//! For developers: starts the chosen tutorial, also with the T key, and forgets which were seen.
SceneObject {
    TestTutorial { id: test }
    Flickable {
        anchors { fill: parent; margins: Theme.margin }
        contentHeight: column.height
        Column {
            id: column
            width: parent.width
            spacing: 16
            Button {
                width: parent.width
                style: Theme.Purple
                text: "Forget what was seen"
                onClicked: test.forget()
            }
            Repeater {
                model: test.tutorials
                Button {
                    required property string modelData
                    width: column.width
                    height: 108
                    style: Theme.Night
                    text: modelData
                    onClicked: {
                        test.tutorialID = modelData;
                        test.start();
                    }
                }
            }
        }
    }
}

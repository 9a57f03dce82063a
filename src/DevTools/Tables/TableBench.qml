import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Opens tables for practice.
SceneObject {
    id: page

    //! A table is on its way.
    signal movedOn

    PracticeTable { id: practice }

    ListView {
        anchors { fill: parent; margins: Theme.margin }
        spacing: 24
        model: practice.games
        delegate: Button {
            required property string modelData
            objectName: modelData
            width: ListView.view.width
            text: modelData
            onClicked: {
                practice.open(modelData);
                page.movedOn();
            }
        }
    }
}

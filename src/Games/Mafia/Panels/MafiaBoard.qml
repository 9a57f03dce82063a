import QtQuick
import Velk.App
import Velk.Host
import Velk.Mafia

//! Who has the turn, and who comes next.
SceneObject {
    width: 540
    height: 260

    MafiaUIDialogManager { id: dialog }

    IvoryCard {
        visible: dialog.now
        width: parent.width
        height: 156
        radius: Theme.inputRadius
        NumberLabel {
            objectName: "now"
            anchors { fill: parent; margins: 18; topMargin: 8; bottomMargin: 20 }
            value: dialog.now
            size: 46
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.tableSize
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Surface {
        visible: dialog.next
        anchors.horizontalCenter: parent.horizontalCenter
        y: 148
        width: 500
        height: 92
        radius: 30
        color: "#F214122B"
        border: 4
        borderColor: Theme.saffronDeep
        NumberLabel {
            anchors { fill: parent; margins: 10; leftMargin: 18; rightMargin: 18 }
            value: dialog.next
            size: Theme.secondarySize
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.tableSize
            color: Theme.saffronLight
            horizontalAlignment: Text.AlignHCenter
        }
    }
}

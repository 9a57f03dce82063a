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
            anchors { fill: parent; margins: 28; topMargin: 8; bottomMargin: 20 }
            value: dialog.now
            size: 46
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.secondarySize
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Surface {
        visible: dialog.next
        anchors.horizontalCenter: parent.horizontalCenter
        y: 148
        width: 470
        height: 92
        radius: 30
        color: "#F214122B"
        border: 4
        borderColor: Theme.saffronDeep
        NumberLabel {
            anchors { fill: parent; margins: 10 }
            value: dialog.next
            size: Theme.secondarySize
            color: Theme.saffronLight
            horizontalAlignment: Text.AlignHCenter
        }
    }
}

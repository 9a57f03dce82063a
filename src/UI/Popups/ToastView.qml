import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    anchors.fill: parent

    Item {
        id: slot
        width: parent.width
        height: parent.height

        Toast {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 28 + popup.coveredTop
            text: popup.message
            kind: popup.type
            icon: popup.icon || ["", "ui/check", "ui/close", "ui/warning", "ui/info"][popup.type]
        }
    }

    ToastPopup {
        id: popup
        popupRect: slot
    }
}

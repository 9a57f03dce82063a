import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    anchors.fill: parent

    PopupScrim { popup: popup }
    DialogFrame {
        id: card
        anchors.centerIn: parent
        title: popup.title
        message: popup.message
        buttons: popup.buttons
        onChosen: index => popup.OnButtonClicked(index)
    }

    DialogPopup {
        id: popup
        popupRect: card
    }
}

import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    anchors.fill: parent

    PopupScrim { popup: popup }
    DialogFrame {
        id: card
        anchors { centerIn: parent; verticalCenterOffset: isScene ? 120 : 0 }
        title: popup.title
        art: popup.art
        message: popup.message
        buttons: popup.buttons
        onChosen: index => popup.OnButtonClicked(index)
    }

    DialogPopup {
        id: popup
        popupRect: card
    }
}

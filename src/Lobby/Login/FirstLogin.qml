import QtQuick
import Velk.App
import Velk.Login

//! The two ways in.
Item {
    id: page

    required property PanelFirstPanel panel

    WelcomeArt { anchors.fill: parent }
    Header { onBack: page.panel.ShowMainMenu() }
    Column {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 56 }
        width: Math.min(800, parent.width - 200)
        spacing: 18
        Button {
            objectName: "login"
            width: parent.width
            height: 140
            text: "ورود با کد یک‌بارمصرف"
            icon: "ui/phone"
            style: Theme.Green
            size: Theme.buttonSizeMedium
            onClicked: page.panel.ShowOtpPanel()
        }
        Button {
            objectName: "guest"
            width: parent.width
            height: 128
            text: "ورود مهمان"
            icon: "ui/profile"
            style: Theme.Blue
            size: Theme.buttonSizeMedium
            onClicked: page.panel.ShowGuestPanel()
        }
        Button {
            objectName: "exit"
            anchors.horizontalCenter: parent.horizontalCenter
            height: 96
            text: "خروج"
            style: Theme.Night
            size: Theme.buttonSizeSmall
            onClicked: page.panel.ExitButtonClick()
        }
    }
}

import QtQuick
import Velk.App
import Velk.Profile

//! The name by which friends find the user.
GatePage {
    id: page

    required property UserProfileUpdateUsernamePanel panel

    title: "نام کاربری"
    corner: "ui/close"
    pictureHeight: 430
    gap: 48
    onLeaving: panel.CancelButtonClick()
    picture: Item {
        Picture { anchors.centerIn: parent; width: 760; height: 760; source: "parts/glow-saffron" }
        Picture { anchors.centerIn: parent; width: 320; height: 320; source: "ui/profile"; tint: Theme.saffronLight }
    }

    Label {
        width: parent.width
        text: "دوستانت با این نام پیدایت می‌کنند: حروف لاتین و عدد"
        color: Theme.lilac
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignHCenter
    }
    InputField {
        id: field
        objectName: "username"
        width: parent.width
        placeholder: "username"
        error: page.panel.error
        input.horizontalAlignment: TextInput.AlignLeft
        input.inputMethodHints: Qt.ImhNoPredictiveText | Qt.ImhNoAutoUppercase
        input.onTextEdited: page.panel.username = text
        Connections {
            target: page.panel
            function onChanged() { if (field.text !== page.panel.username) field.text = page.panel.username; }
        }
        Component.onCompleted: text = page.panel.username
    }
    Button {
        objectName: "usernameDone"
        width: parent.width
        height: 164
        text: "ثبت"
        icon: "ui/check"
        style: Theme.Green
        enabled: !page.panel.busy
        onClicked: page.panel.SetButtonClick()
    }
}

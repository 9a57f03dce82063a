import QtQuick
import Velk.App
import Velk.Login

//! Playing without an address.
GatePage {
    id: page

    required property PanelGuest panel

    title: "ورود مهمان"
    picture: Item {
        Avatar {
            anchors.centerIn: parent
            width: 340
            source: "avatars/default"
        }
    }
    onLeaving: panel.BackButtonClick()

    Label {
        width: parent.width
        text: "همین حالا بازی کن. بعداً شماره یا ایمیلت را اضافه کن؛ بدون آن، با ورود به حساب دیگر سکه‌ها و بازی‌هایت از دست می‌روند."
        color: Theme.lilac
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }
    Button {
        objectName: "guestLogin"
        width: parent.width
        height: 164
        enabled: !page.panel.busy
        text: "شروع"
        icon: "ui/play"
        style: Theme.Green
        onClicked: page.panel.GuestLoginButtonClick()
    }
    Label {
        width: parent.width
        text: page.panel.error
        color: Theme.rose
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }
}

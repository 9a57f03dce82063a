import QtQuick
import Velk.App
import Velk.Login

//! Playing without an address.
LoginPage {
    id: page

    readonly property PanelGuest guest: panel

    title: "ورود مهمان"
    hint: "همین حالا بازی کن. بازی‌ها و سکه‌هایت روی همین دستگاه می‌مانند و بعداً می‌توانی شماره یا ایمیلت را اضافه کنی."

    Avatar {
        anchors.horizontalCenter: parent.horizontalCenter
        width: 250
        source: "avatars/default"
    }
    Button {
        objectName: "guestLogin"
        width: parent.width
        height: 164
        enabled: !page.guest.busy
        text: "شروع"
        icon: "ui/play"
        style: Theme.Green
        onClicked: page.guest.GuestLoginButtonClick()
    }
    Label {
        width: parent.width
        text: page.guest.error
        color: Theme.rose
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }
}

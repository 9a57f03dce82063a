import QtQuick
import Velk.App
import Velk.Login

//! Where the one-time code is to go.
LoginPage {
    id: page

    readonly property OtpPanel otp: panel

    title: "ورود"
    hint: "شماره‌ی تلفن یا ایمیلت را بنویس تا یک کد برایت بفرستیم."

    InputField {
        objectName: "phone"
        width: parent.width
        placeholder: "شماره‌ی تلفن"
        text: page.otp.phone
        input.inputMethodHints: Qt.ImhDialableCharactersOnly
        input.onTextEdited: page.otp.phone = text
        error: page.otp.error
    }
    InputField {
        objectName: "email"
        width: parent.width
        placeholder: "ایمیل"
        text: page.otp.email
        input.inputMethodHints: Qt.ImhEmailCharactersOnly
        input.onTextEdited: page.otp.email = text
    }
    Button {
        objectName: "send"
        width: parent.width
        height: 140
        enabled: !page.otp.busy
        text: "کد را بفرست"
        style: Theme.Green
        onClicked: page.otp.SendDataAndGetOtp()
    }
    Label {
        objectName: "privacy"
        anchors.horizontalCenter: parent.horizontalCenter
        text: "حریم خصوصی و امنیت"
        color: Theme.turquoiseLight
        Touch { onClicked: page.otp.ShowPanelPrivacy() }
    }
}

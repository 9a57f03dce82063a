import QtQuick
import Velk.App
import Velk.Login

//! The one-time code, and the time after which another one can be asked for.
LoginPage {
    id: page

    readonly property VerifyOtpCode verify: panel

    title: "کد ورود"
    hint: "کد چهاررقمی را بنویس که فرستادیم به"

    Label {
        width: parent.width
        text: page.verify.address
        color: Theme.saffronLight
        bold: true
        horizontalAlignment: Text.AlignHCenter
    }
    InputField {
        objectName: "code"
        width: parent.width
        text: page.verify.code
        placeholder: "کد"
        error: page.verify.error
        input.maximumLength: 4
        input.inputMethodHints: Qt.ImhDigitsOnly
        input.onTextEdited: page.verify.code = text
    }
    Button {
        objectName: "verify"
        width: parent.width
        height: 140
        enabled: page.verify.canVerify && !page.verify.busy
        text: "ورود"
        style: Theme.Green
        onClicked: page.verify.VerifyCode()
    }
    ProgressBar {
        width: parent.width
        visible: !page.verify.canResend
        value: Math.min(1, page.verify.fill)
        fillColor: page.verify.countdownColor
    }
    NumberLabel {
        width: parent.width
        visible: !page.verify.canResend
        value: "کد تازه تا " + page.verify.countdown
        bold: false
        color: Theme.lilac
        horizontalAlignment: Text.AlignHCenter
    }
    Button {
        objectName: "resend"
        width: parent.width
        height: 128
        visible: page.verify.canResend
        enabled: !page.verify.busy
        text: "کد تازه بفرست"
        style: Theme.Blue
        size: Theme.buttonSizeMedium
        onClicked: page.verify.ResendCode()
    }
    Label {
        width: parent.width
        text: page.verify.message
        color: Theme.lilac
        horizontalAlignment: Text.AlignHCenter
    }
}

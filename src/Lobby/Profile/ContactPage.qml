import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! Binds an e-mail address or a phone number: first the address, then the code that was sent there.
Item {
    id: page

    required property AddressPanel panel
    readonly property bool isPhone: panel instanceof UserProfileUpdatePhoneNumberPanel
    readonly property color tone: panel.fill > 0.5 ? "#A57BFF" : panel.fill > 0.35 ? Theme.saffron : Theme.pomegranate

    GatePage {
        anchors.fill: parent
        title: page.isPhone ? "شماره‌ی تلفن" : "ایمیل"
        corner: "ui/close"
        pictureHeight: 330
        gap: 30
        onLeaving: page.panel.OnClickClose()
        picture: Item {
            Picture { anchors.centerIn: parent; width: 700; height: 700; source: "parts/glow-turquoise" }
            Picture { anchors.centerIn: parent; width: 330; height: 330; source: "parts/code-phone" }
        }

        InputField {
            objectName: "contactAddress"
            width: parent.width
            text: page.panel.address
            placeholder: page.isPhone ? "۰۹۱۲۳۴۵۶۷۸۹" : "name@example.com"
            error: page.panel.addressMessage
            input.horizontalAlignment: TextInput.AlignLeft
            input.inputMethodHints: page.isPhone ? Qt.ImhDialableCharactersOnly : Qt.ImhEmailCharactersOnly
            input.onTextEdited: page.panel.address = text
        }
        Button {
            objectName: "sendCode"
            width: parent.width
            height: 128
            text: page.panel.codeOpen ? "کد تازه بفرست" : "کد را بفرست"
            style: page.panel.codeOpen ? Theme.Blue : Theme.Green
            enabled: page.panel.canSend
            onClicked: page.panel.GetOtpButtonClick()
        }
        Column {
            width: parent.width
            visible: page.panel.countdown
            spacing: 12
            NumberLabel {
                width: parent.width
                value: page.panel.countdown
                size: Theme.sectionSize
                color: page.tone
                horizontalAlignment: Text.AlignHCenter
            }
            ProgressBar { width: parent.width; value: page.panel.fill; fillColor: page.tone }
        }
        InputField {
            objectName: "contactCode"
            width: parent.width
            visible: page.panel.codeOpen
            text: page.panel.code
            placeholder: "کد چهاررقمی"
            error: page.panel.codeMessage
            input.horizontalAlignment: TextInput.AlignHCenter
            input.font: Theme.bodyFont(Theme.sectionSize, true)
            input.maximumLength: 4
            input.inputMethodHints: Qt.ImhDigitsOnly
            input.onTextEdited: page.panel.code = text
        }
        Button {
            objectName: "verifyCode"
            width: parent.width
            height: 140
            visible: page.panel.codeOpen
            text: "تأیید"
            icon: "ui/check"
            style: Theme.Green
            enabled: page.panel.canVerify
            onClicked: page.panel.VerifyOtpButtonClick()
        }
        Label {
            objectName: "privacy"
            anchors.horizontalCenter: parent.horizontalCenter
            text: "حریم خصوصی"
            color: Theme.turquoiseLight
            size: Theme.secondarySize
            Touch { onClicked: page.panel.OnClickPrivacy() }
        }
    }
    SceneObject {
        id: privacy
        active: false
        anchors.fill: parent
        Component.onCompleted: page.panel.privacyPanel = privacy

        UserProfilePrivacyPanel { id: words }
        Rectangle {
            anchors.fill: parent
            color: Theme.scrim
            MouseArea { anchors.fill: parent; onClicked: words.CloseButtonClick() }
        }
        DialogFrame {
            anchors.centerIn: parent
            title: "حریم خصوصی"
            message: "نشانی تو برای ورود و بازیابی حساب است. بازیکن‌های دیگر آن را نمی‌بینند، فقط پشتیبانی می‌بیند."
            buttons: [{ text: "باشه", style: Theme.Green }]
            onChosen: words.CloseButtonClick()
        }
    }
}

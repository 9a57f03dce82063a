import QtQuick
import Velk.App
import Velk.Login

//! Where the one-time code is to go: one field, for the phone number or the e-mail address. Each keeps what was typed.
GatePage {
    id: page

    required property OtpPanel panel
    readonly property bool byEmail: panel.byEmail
    readonly property bool isShown: panel.sceneObject.activeInScene

    title: "ورود"
    pictureHeight: 520
    gap: 30
    picture: Item {
        Picture { anchors.centerIn: parent; width: 900; height: 900; source: "parts/glow-turquoise" }
        Picture { anchors.centerIn: parent; width: 540; height: 561; source: "parts/letter-dove" }
    }
    onLeaving: panel.BackButtonClick()
    onIsShownChanged: if (isShown) input.forceActiveFocus()

    Surface {
        objectName: "guestWarning"
        visible: page.panel.losesAccount
        width: parent.width
        height: warning.height + 36
        radius: Theme.rowRadius
        color: Theme.night900
        border: 4
        borderColor: Theme.saffron

        Picture {
            id: sign
            anchors { right: parent.right; rightMargin: 26; verticalCenter: parent.verticalCenter }
            width: 60
            height: 60
            source: "ui/warning"
            tint: Theme.saffron
        }
        Label {
            id: warning
            anchors { left: parent.left; right: sign.left; leftMargin: 26; rightMargin: 22; verticalCenter: parent.verticalCenter }
            text: "با ورود به حساب دیگر، سکه‌ها و بازی‌های این حساب مهمان برای همیشه از دست می‌روند. برای نگه داشتنشان، اول در پروفایل شماره یا ایمیلت را ثبت کن."
            size: Theme.captionSize
            color: Theme.saffronLight
            wrapMode: Text.Wrap
        }
    }
    Label {
        visible: !page.isTyping && !page.panel.losesAccount
        width: parent.width
        text: "شماره‌ی موبایل یا ایمیلت را بنویس\nتا یک کد برایت بفرستیم."
        color: Theme.lilac
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
    }
    Segments {
        objectName: "kind"
        width: parent.width
        options: ["شماره‌ی موبایل", "ایمیل"]
        currentIndex: page.byEmail ? 1 : 0
        onSelected: index => {
            page.panel.byEmail = index === 1;
            input.forceActiveFocus();
        }
    }
    Column {
        width: parent.width
        spacing: 4

        Surface {
            objectName: page.byEmail ? "email" : "phone"
            width: parent.width
            height: 164
            radius: Theme.rowRadius
            topColor: Theme.ivoryTop
            color: Theme.ivoryLow
            border: 7
            borderColor: page.panel.error ? Theme.pomegranate : input.activeFocus ? Theme.turquoise : Theme.ivoryShade
            elevation: 2

            Surface {
                id: block
                width: 108
                height: 108
                radius: 36
                anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter }
                color: Theme.turquoise
                edge: 8
                edgeColor: Theme.turquoiseDeep

                Picture { anchors { centerIn: parent; verticalCenterOffset: -4 } width: 64; height: 64; source: page.byEmail ? "ui/email" : "ui/phone"; tint: "white" }
            }
            // Numbers and addresses run from left to right
            TextInput {
                id: input
                anchors { left: parent.left; right: block.left; leftMargin: 44; rightMargin: 24; top: parent.top; bottom: parent.bottom }
                text: page.byEmail ? page.panel.email : page.panel.phone
                font: Theme.bodyFont(page.byEmail ? 46 : 60, true)
                color: Theme.ink
                selectionColor: Theme.turquoise
                selectedTextColor: "white"
                horizontalAlignment: TextInput.AlignLeft
                verticalAlignment: TextInput.AlignVCenter
                selectByMouse: true
                clip: true
                maximumLength: 254
                inputMethodHints: page.byEmail ? Qt.ImhEmailCharactersOnly : Qt.ImhDialableCharactersOnly
                onTextEdited: {
                    if (page.byEmail)
                        page.panel.email = text;
                    else
                        page.panel.phone = text;
                }
            }
            Label {
                visible: !input.text && !input.preeditText
                anchors.fill: input
                text: page.byEmail ? "name@example.com" : "۰۹۱۲ ۳۴۵ ۶۷۸۹"
                size: page.byEmail ? 40 : 46
                color: Theme.inkSoft
                horizontalAlignment: Text.AlignLeft
            }
        }
        Label {
            visible: text
            width: parent.width
            text: page.panel.error
            size: Theme.captionSize
            color: Theme.rose
            wrapMode: Text.Wrap
        }
    }
    Button {
        objectName: "send"
        width: parent.width
        height: 164
        enabled: !page.panel.busy
        text: "کد را بفرست"
        icon: "ui/send"
        style: Theme.Green
        onClicked: page.panel.SendDataAndGetOtp()
    }
    Item {
        objectName: "privacy"
        width: parent.width
        height: 80

        Touch { onClicked: page.panel.ShowPanelPrivacy() }
        Row {
            anchors.centerIn: parent
            layoutDirection: Qt.RightToLeft
            spacing: 14

            Picture { width: 40; height: 40; anchors.verticalCenter: parent.verticalCenter; source: "ui/lock"; tint: Theme.turquoiseLight }
            Label { text: "حریم خصوصی و امنیت"; color: Theme.turquoiseLight }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Login

//! The one-time code, and the time after which another one can be asked for.
GatePage {
    id: page

    required property VerifyOtpCode panel

    //! A phone number in groups; anything else as it was typed.
    function written(address: string): string {
        const groups = address.match(/^(\d{4})(\d{3})(\d{4})$/);
        return groups ? "\u200E" + Theme.persianNumbers(groups.slice(1).join(" ")) : address;
    }

    readonly property bool isShown: panel.sceneObject.activeInScene
    onIsShownChanged: if (isShown) field.write()
    Component.onCompleted: field.write()

    title: "کد ورود"
    pictureHeight: 430
    gap: 42
    picture: Item {
        Picture { anchors.centerIn: parent; width: 800; height: 800; source: "parts/glow-turquoise" }
        Picture { anchors.centerIn: parent; width: 430; height: 430; source: "parts/code-phone" }
    }
    onLeaving: panel.BackButtonClick()

    Column {
        width: parent.width
        spacing: -6
        Label {
            width: parent.width
            text: "کد چهاررقمی را فرستادیم به"
            color: Theme.lilac
            horizontalAlignment: Text.AlignHCenter
        }
        Label {
            width: parent.width
            text: page.written(page.panel.address)
            size: Theme.titleSize
            bold: true
            color: Theme.saffronLight
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.smallestSize
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Column {
        width: parent.width
        spacing: 18

        CodeField {
            id: field
            objectName: "code"
            width: parent.width
            text: page.panel.code
            wrong: page.panel.error
            onEdited: text => page.panel.code = text
        }
        Label {
            width: parent.width
            visible: text
            text: page.panel.error || page.panel.message
            color: page.panel.error ? Theme.rose : Theme.lilac
            horizontalAlignment: Text.AlignHCenter
        }
    }
    Button {
        objectName: "verify"
        width: parent.width
        height: 164
        enabled: page.panel.canVerify && !page.panel.busy
        text: "ورود"
        icon: "ui/check"
        style: Theme.Green
        onClicked: page.panel.VerifyCode()
    }
    Column {
        width: parent.width
        visible: !page.panel.canResend
        spacing: 14
        Item {
            width: parent.width
            height: 60
            Label {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                text: "کد تازه تا"
                color: Theme.lilac
            }
            NumberLabel {
                anchors { left: parent.left; verticalCenter: parent.verticalCenter }
                value: page.panel.countdown
                size: Theme.sectionSize
                color: page.panel.countdownColor
            }
        }
        ProgressBar {
            width: parent.width
            value: Math.min(1, page.panel.fill)
            fillColor: page.panel.countdownColor
        }
    }
    Button {
        objectName: "resend"
        width: parent.width
        height: 128
        visible: page.panel.canResend
        enabled: !page.panel.busy
        text: "کد تازه بفرست"
        icon: "ui/refresh"
        style: Theme.Blue
        size: Theme.buttonSizeMedium
        onClicked: page.panel.ResendCode()
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Invites

//! Where a new user enters the code of the friend who invited them.
Item {
    id: page

    required property UserProfileReferralCodePanel panel
    readonly property bool isTyping: Qt.inputMethod.visible && Qt.inputMethod.keyboardRectangle.height > 0

    TouchBlocker { anchors.fill: parent }
    Ground { anchors.fill: parent }
    Picture { anchors.horizontalCenter: parent.horizontalCenter; y: 40; width: 1100; height: 1100; source: "parts/rays"; opacity: 0.55 }
    Item {
        visible: !page.isTyping
        anchors.horizontalCenter: parent.horizontalCenter
        width: 780
        height: 600
        y: Math.max(40, (card.y - height) / 2)
        Picture { anchors.horizontalCenter: parent.horizontalCenter; width: 560; height: 600; source: "rewards/gift-turquoise" }
        Picture { x: 0; y: 350; width: 210; height: 210; source: "currency/coin"; rotation: -14; antialiasing: true }
        Picture { x: 570; y: 380; width: 180; height: 180; source: "currency/coin"; rotation: 12; antialiasing: true }
    }
    IvoryCard {
        id: card
        x: Theme.margin
        y: page.isTyping ? 60 : parent.height - height - 120
        width: parent.width - 2 * Theme.margin
        height: 872
        radius: Theme.dialogRadius
        edge: 14
        elevation: 3
        patterned: true

        Heading { width: parent.width; y: 44; text: "کد معرف"; size: 64; horizontalAlignment: Text.AlignHCenter }
        Label {
            x: 64
            width: parent.width - 128
            y: 164
            text: "کد دوستی را که دعوتت کرده وارد کن"
            size: 38
            color: Theme.inkSoft
            horizontalAlignment: Text.AlignHCenter
        }
        Surface {
            x: 56
            y: 262
            width: parent.width - 112
            height: 168
            radius: Theme.rowRadius
            color: "white"
            border: 6
            borderColor: page.panel.message ? Theme.pomegranate : input.activeFocus ? Theme.turquoise : Theme.ivoryShade
            TextInput {
                id: input
                objectName: "referralCode"
                anchors { fill: parent; leftMargin: 32; rightMargin: 32 }
                font: Theme.bodyFont(76, true)
                color: Theme.ink
                enabled: !page.panel.isBusy
                horizontalAlignment: TextInput.AlignHCenter
                verticalAlignment: TextInput.AlignVCenter
                inputMethodHints: Qt.ImhUppercaseOnly | Qt.ImhNoPredictiveText | Qt.ImhLatinOnly
                clip: true
                onTextChanged: page.panel.code = text
                onAccepted: page.panel.ConfirmButton()
            }
            Connections {
                target: page.panel
                function onCodeChanged() { if (input.text !== page.panel.code) input.text = page.panel.code }
            }
            Component.onCompleted: input.text = page.panel.code
        }
        Label {
            objectName: "codeMessage"
            x: 56
            width: parent.width - 112
            y: 448
            text: page.panel.message
            size: 34
            bold: true
            color: Theme.error
            horizontalAlignment: Text.AlignHCenter
        }
        Button {
            objectName: "confirmCode"
            x: 56
            y: 534
            width: parent.width - 112
            height: 144
            style: Theme.Green
            text: "ثبت کد"
            enabled: !page.panel.isBusy
            onClicked: page.panel.ConfirmButton()
        }
        Button {
            objectName: "laterCode"
            x: 56
            y: 700
            width: parent.width - 112
            height: 112
            style: Theme.Ivory
            text: "بعداً"
            onClicked: page.panel.CancelButton()
        }
    }
}

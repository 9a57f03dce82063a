import QtQuick
import Velk.App
import Velk.Support

//! The support, the direct ways, and the channels.
Item {
    id: page

    required property ContactPanel panel
    readonly property var direct: [
        ["تلفن", "phone", panel.PhoneButtonClick], ["ایمیل", "email", panel.EmailButtonClick], ["وب‌سایت", "site", panel.SiteButtonClick]
    ]
    readonly property var channels: [
        ["تلگرام", "chat", panel.TelegramButtonClick], ["ایتا", "chat", panel.EitaButtonClick],
        ["واتساپ", "chat", panel.WhatsappButtonClick], ["بله", "chat", panel.BaleButtonClick],
        ["گپ", "chat", panel.GapButtonClick], ["روبیکا", "chat", panel.RubikaButtonClick],
        ["دیسکورد", "voice", panel.DiscordButtonClick], ["اینستاگرام", "photos", panel.InstagramButtonClick],
        ["آپارات", "videos", panel.AparatButtonClick], ["یوتیوب", "videos", panel.YoutubeButtonClick],
        ["تیک‌تاک", "videos", panel.TiktokButtonClick], ["توییتر", "posts", panel.TwitterButtonClick],
        ["فیسبوک", "people", panel.FacebookButtonClick], ["لینکدین", "work", panel.LinkedinButtonClick]
    ]

    Ground { anchors.fill: parent }
    Flickable {
        anchors { fill: parent; topMargin: 160 }
        contentHeight: grid.y + grid.height + 48
        clip: true
        boundsBehavior: Flickable.StopAtBounds

        Surface {
            id: talk
            x: Theme.margin
            y: 84
            width: parent.width - 2 * Theme.margin
            height: 380
            radius: Theme.cardRadius
            topColor: Theme.ownTop
            color: "#0E7C80"
            edge: 12
            edgeColor: "#0A4F55"
            pattern: "#1AFFFFFF"
            elevation: 2
            Picture { x: 30; y: -76; width: 374; height: 444; source: "narrator/happy" }
            Heading { anchors { right: parent.right; rightMargin: 44 } y: 44; text: "از پشتیبانی بپرس"; size: 52; color: "white" }
            Button {
                objectName: "contactSupport"
                anchors { right: parent.right; rightMargin: 44 }
                y: 178
                width: Math.min(470, parent.width - 460)
                height: 144
                style: Theme.Yellow
                icon: "ui/support"
                text: "پشتیبانی"
                onClicked: page.panel.SupportButtonClick()
            }
        }
        Row {
            id: ways
            x: Theme.margin
            anchors { top: talk.bottom; topMargin: 32 }
            layoutDirection: Qt.RightToLeft
            spacing: Theme.gutter
            Repeater {
                model: page.direct
                delegate: IvoryCard {
                    id: way
                    required property var modelData
                    required property int index
                    objectName: modelData[1]
                    width: (page.width - 2 * Theme.margin - 2 * Theme.gutter) / 3
                    height: 330
                    Picture { anchors.horizontalCenter: parent.horizontalCenter; y: 30; width: 180; height: 189; source: "channels/" + way.modelData[1] }
                    Heading { width: parent.width; y: 228; text: way.modelData[0]; size: 42; horizontalAlignment: Text.AlignHCenter }
                    Touch { onClicked: page.direct[way.index][2]() }
                }
            }
        }
        Grid {
            id: grid
            x: Theme.margin
            anchors { top: ways.bottom; topMargin: 44 }
            layoutDirection: Qt.RightToLeft
            columns: 5
            rowSpacing: 20
            Repeater {
                model: page.channels
                delegate: Item {
                    id: channel
                    required property var modelData
                    required property int index
                    objectName: "channel" + index
                    width: (page.width - 2 * Theme.margin) / 5
                    height: 252
                    scale: touch.pressed ? 0.94 : 1
                    Behavior on scale { NumberAnimation { duration: Theme.pressTime } }
                    Picture { anchors.horizontalCenter: parent.horizontalCenter; width: 156; height: 164; source: "channels/" + channel.modelData[1] }
                    Label { width: parent.width; y: 168; text: channel.modelData[0]; size: Theme.secondarySize; bold: true; color: Theme.ivory; horizontalAlignment: Text.AlignHCenter }
                    Touch { id: touch; onClicked: page.channels[channel.index][2]() }
                }
            }
        }
    }
    Header {
        title: "تماس با ما"
        onBack: page.panel.BackButtonClick()
    }
}

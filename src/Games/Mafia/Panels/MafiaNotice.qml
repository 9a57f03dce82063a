import QtQuick
import Velk.App
import Velk.Host
import Velk.Mafia

//! The central notice: one of four boards, over the carpet.
SceneObject {
    id: page

    width: 900
    height: 430

    MafiaUITargetResultPanel {
        id: notice
        plate: plate
    }
    MafiaUIReadyToTalkPanel { id: ready }

    component Count: Surface {
        id: count
        required property string name
        required property int value
        required property color ink
        y: 124
        width: 380
        height: 208
        radius: Theme.rowRadius
        color: ink
        edge: 10
        edgeColor: Qt.darker(ink, 1.4)
        NumberLabel {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 70 - height / 2
            value: count.value
            size: 96
            color: "white"
        }
        Label {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 158 - height / 2
            text: count.name
            size: Theme.bodySize
            bold: true
            color: "white"
        }
    }

    IvoryCard {
        id: plate

        readonly property bool hasIcon: notice.board === MafiaUITargetResultPanel.Popular && notice.icon

        objectName: "notice"
        visible: notice.board !== MafiaUITargetResultPanel.Nothing && scale > 0
        anchors.centerIn: parent
        width: 900
        height: notice.board === MafiaUITargetResultPanel.Popular ? Math.max(340, words.y + words.height + 50)
            : notice.board === MafiaUITargetResultPanel.InquiryVote ? 360
            : notice.board === MafiaUITargetResultPanel.InquiryResult ? 380 : 430
        radius: Theme.dialogRadius
        edge: 14
        elevation: 3

        Surface {
            visible: plate.hasIcon
            anchors.horizontalCenter: parent.horizontalCenter
            y: -44
            width: 132
            height: 132
            radius: 66
            color: notice.icon === "ui/gun" || notice.icon === "ui/gavel" || notice.icon === "ui/dislike" ? Theme.pomegranate
                : notice.icon === "ui/like" ? Theme.pistachioDeep : Theme.night500
            border: 8
            borderColor: Theme.ivory
            elevation: 1
            Picture {
                readonly property bool isPortrait: notice.icon.startsWith("mafia/")
                anchors.centerIn: parent
                width: isPortrait ? 116 : 80
                height: width
                radius: isPortrait ? 58 : 0
                crop: isPortrait
                source: notice.icon
                tint: isPortrait ? "transparent" : "white"
            }
        }
        NumberLabel {
            objectName: "noticeTitle"
            x: 40
            width: parent.width - 80
            y: plate.hasIcon ? 98 : 32
            value: notice.title
            size: Theme.pageTitleSize
            horizontalAlignment: Text.AlignHCenter
        }
        NumberLabel {
            id: words
            objectName: "noticeBody"
            visible: notice.board === MafiaUITargetResultPanel.Popular
            x: 100
            width: 700
            y: 200
            value: notice.body
            bold: false
            size: 38
            color: Theme.inkSoft
            wrapMode: Text.Wrap
            elide: Text.ElideNone
            horizontalAlignment: Text.AlignHCenter
        }
        Item {
            visible: notice.board === MafiaUITargetResultPanel.InquiryVote
            anchors.fill: parent
            NumberLabel {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 186 - height / 2
                value: notice.votes
                size: 120
                color: Theme.saffronDeep
            }
            NumberLabel {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 294 - height / 2
                value: notice.body
                bold: false
                size: 38
                color: Theme.inkSoft
            }
        }
        Item {
            visible: notice.board === MafiaUITargetResultPanel.InquiryResult
            anchors.fill: parent
            Count { x: 462; name: "شهروند"; value: notice.deadCitizens; ink: Theme.turquoiseDeep }
            Count { x: 58; name: "مافیا"; value: notice.deadMafia; ink: Theme.pomegranate }
        }
        Item {
            visible: notice.board === MafiaUITargetResultPanel.ReadyToTalk
            anchors.fill: parent
            NumberLabel {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 172 - height / 2
                value: ready.time
                size: 96
            }
            Row {
                x: 40
                y: 254
                width: 820
                layoutDirection: Qt.RightToLeft
                spacing: 20
                Button {
                    objectName: "talkAloud"
                    width: 500
                    height: 136
                    style: Theme.Green
                    text: "با میکروفون"
                    icon: "ui/mic-on"
                    onClicked: ready.ClickAccept()
                }
                Button {
                    objectName: "talkSilent"
                    width: 300
                    height: 136
                    style: Theme.Red
                    text: "بی‌صدا"
                    icon: "ui/mic-off"
                    size: Theme.buttonSizeMedium
                    onClicked: ready.ClickReject()
                }
            }
        }
    }
}

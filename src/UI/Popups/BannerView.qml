import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    anchors.fill: parent

    PopupScrim { popup: popup }
    IvoryCard {
        id: card

        readonly property real imageWidth: width - 48
        readonly property real imageRoom: parent.height - 420 - (words.visible ? words.height + 32 : 0)

        anchors.centerIn: parent
        width: Math.min(960, parent.width - 2 * Theme.margin)
        height: (picture.visible ? picture.height : 0) + 60 + (words.visible ? words.height + 32 : 0)
        radius: Theme.dialogRadius
        edge: 14
        elevation: 3

        MouseArea {
            anchors.fill: parent
            onClicked: popup.tapImage()
        }
        Surface {
            id: picture
            visible: popup.image || !words.visible
            x: 24
            y: 24
            width: card.imageWidth
            height: Math.min(card.imageRoom, width * (popup.imageRatio || 0.56))
            radius: 44
            color: Theme.night700
            pattern: "#1AFFFFFF"
            Picture {
                anchors.fill: parent
                source: popup.image
                crop: true
                radius: 44
            }
        }
        Column {
            id: words
            visible: popup.title || popup.description
            anchors { top: picture.visible ? picture.bottom : parent.top; topMargin: 24 }
            x: 48
            width: parent.width - 96
            spacing: 8
            Heading {
                visible: text
                width: parent.width
                text: popup.title
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                maximumLineCount: 2
            }
            Label {
                visible: text
                width: parent.width
                text: popup.description
                color: Theme.inkSoft
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                maximumLineCount: 5
            }
        }
        IconButton {
            visible: popup.closeOnBackgroundClick
            x: -16
            y: -32
            icon: "ui/close"
            style: Theme.Red
            description: "بستن"
            onClicked: popup.tapBackground()
        }
    }

    BannerPopup {
        id: popup
        popupRect: card
    }
}

import QtQuick
import Velk.App

//! A message of a chat list: a bubble, or a sticker with its date beside it. Lists use their cells again for other
//! messages, so all that a cell shows is bound to its row.
Item {
    id: cell

    required property int index
    required property int userId
    required property string userName
    required property string avatarUrl
    required property string time
    required property bool isMine
    required property string message
    required property real messageId
    required property bool isSticker
    required property int stickerId
    required property string stickerUrl
    required property bool isEdited
    //! The beginning of the message it answers; empty for none.
    required property string quote
    required property real replyTo
    //! Framed, while something is done with it.
    property bool chosen
    //! Others are named above what they say.
    property bool showSpeakerName
    readonly property bool isNamed: showSpeakerName && !isMine && userName
    readonly property real nameHeight: isNamed ? 52 : 0
    readonly property bool dark: isMine || isSticker

    //! `where` in the cell.
    signal clicked(point where)
    signal replyClicked

    implicitHeight: nameHeight + (isSticker ? 262 + (quote ? 84 : 0) : bubble.height)

    ProfileImage {
        id: face
        // Own messages keep the face of the cell's last one, unseen: binding it would load a picture
        property string who
        visible: !cell.isMine
        x: 24
        y: parent.height - height
        width: 84
        height: 84
        ringColor: Theme.ivoryShade
        buttonAction: ProfileImage.ShowMiniProfile
        Binding on who {
            when: !cell.isMine
            value: cell.userId + "|" + cell.avatarUrl
            restoreMode: Binding.RestoreNone
        }
        onWhoChanged: BindUser(cell.userId, cell.avatarUrl)
        Touch { onClicked: face.profileImageButtonClick() }
    }
    Label {
        id: speaker
        visible: cell.isNamed
        x: 128
        width: Math.min(implicitWidth, cell.width - 2 * x)
        text: cell.userName
        size: Theme.captionSize
        color: Theme.lilac
    }
    ChatBubble {
        id: bubble
        objectName: "bubble"
        visible: !cell.isSticker
        x: cell.isMine ? cell.width - width - 28 : 124
        y: cell.nameHeight
        text: cell.message
        time: cell.time
        own: cell.isMine
        edited: cell.isEdited
        maximumWidth: Math.min(784, cell.width - 152)
        headHeight: cell.quote ? 84 : 0
        headWidth: cell.quote ? quotedText.implicitWidth + 56 : 0
        border: cell.chosen ? 6 : 0
        borderColor: Theme.saffron

        MouseArea { anchors.fill: parent; onClicked: mouse => cell.clicked(mapToItem(cell, mouse.x, mouse.y)) }
    }
    StickerGridSlot {
        id: art
        objectName: "sticker"
        visible: cell.isSticker
        width: 262
        height: 262
        x: cell.isMine ? cell.width - width - 28 : 124
        y: parent.height - height
        url: cell.isSticker ? cell.stickerUrl : ""
        stickerId: cell.isSticker ? cell.stickerId : 0
        MouseArea { anchors.fill: parent; onClicked: mouse => cell.clicked(mapToItem(cell, mouse.x, mouse.y)) }
        Label {
            visible: art.missing || (!art.url && art.stickerId < 1)
            anchors.centerIn: parent
            text: "استیکر"
            color: Theme.lilac
        }
        Surface {
            visible: cell.chosen
            anchors.fill: parent
            radius: 40
            color: "transparent"
            border: 6
            borderColor: Theme.saffron
        }
    }
    Surface {
        visible: cell.isSticker
        height: 46
        width: when.implicitWidth + 40
        radius: 23
        color: Theme.well
        x: cell.isMine ? art.x - width - 12 : art.x + art.width + 12
        y: parent.height - height - 10
        NumberLabel { id: when; anchors.centerIn: parent; value: cell.time; bold: false; size: Theme.smallestSize; color: Theme.lilac }
    }
    // What it answers, in the bubble or above the sticker
    Surface {
        visible: cell.quote
        x: (cell.isSticker ? art.x : bubble.x) + (cell.isSticker ? 0 : 18)
        y: cell.nameHeight + (cell.isSticker ? 0 : 18)
        width: cell.isSticker ? art.width : bubble.width - 36
        height: 72
        radius: 26
        color: cell.dark ? "#33000000" : Theme.inkWash
        Rectangle {
            width: 8
            height: 40
            radius: 4
            anchors { right: parent.right; rightMargin: 16; verticalCenter: parent.verticalCenter }
            color: cell.isMine ? Theme.turquoiseLight : Theme.turquoise
        }
        Label {
            id: quotedText
            anchors { fill: parent; rightMargin: 38; leftMargin: 18 }
            text: cell.quote
            font: {
                const slanted = Theme.bodyFont(Theme.captionSize);
                slanted.italic = true;
                return slanted;
            }
            color: cell.dark ? "#E6FFFFFF" : Theme.inkSoft
        }
        MouseArea { objectName: "quote"; anchors.fill: parent; onClicked: cell.replyClicked() }
    }
}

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
    property real most: 784

    signal clicked
    signal replyClicked

    implicitHeight: isSticker ? 262 + (quote ? 84 : 0) : bubble.height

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
    Surface {
        id: bubble
        readonly property real wanted: Math.max(words.implicitWidth, stamp.width, cell.quote ? quotedText.implicitWidth + 56 : 0)

        objectName: "bubble"
        visible: !cell.isSticker
        x: cell.isMine ? cell.width - width - 28 : 124
        width: Math.min(cell.most, wanted + 64)
        height: words.y + words.height + 54
        radius: 40
        tail: cell.isMine ? Surface.RightTail : Surface.LeftTail
        color: cell.isMine ? Theme.turquoiseDeep : Theme.ivory
        edge: 6
        edgeColor: cell.isMine ? "#0A5F64" : Theme.ivoryEdge
        border: cell.chosen ? 6 : 0
        borderColor: Theme.saffron

        MouseArea { anchors.fill: parent; onClicked: cell.clicked() }
        Label {
            id: words
            anchors { right: parent.right; rightMargin: 32 }
            y: cell.quote ? 96 : 12
            width: Math.min(implicitWidth, cell.most - 64)
            text: cell.message
            color: cell.isMine ? "white" : Theme.ink
            wrapMode: Text.Wrap
            elide: Text.ElideNone
            lineHeight: 0.92
        }
        Row {
            id: stamp
            anchors { left: parent.left; leftMargin: 30; bottom: parent.bottom; bottomMargin: 6 }
            spacing: 14
            NumberLabel {
                value: cell.time
                bold: false
                size: Theme.smallestSize
                color: cell.isMine ? "#D9FFFFFF" : Theme.inkSoft
            }
            Picture {
                objectName: "editedTag"
                visible: cell.isEdited
                width: 28
                height: 28
                anchors.verticalCenter: parent.verticalCenter
                source: "ui/edit"
                tint: cell.isMine ? "#D9FFFFFF" : Theme.inkSoft
            }
        }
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
        MouseArea { anchors.fill: parent; onClicked: cell.clicked() }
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
        y: cell.isSticker ? 0 : 18
        width: cell.isSticker ? art.width : bubble.width - 36
        height: 72
        radius: 26
        color: cell.isMine || cell.isSticker ? "#33000000" : Theme.inkWash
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
            color: cell.isMine || cell.isSticker ? "#E6FFFFFF" : Theme.inkSoft
        }
        MouseArea { objectName: "quote"; anchors.fill: parent; onClicked: cell.replyClicked() }
    }
}

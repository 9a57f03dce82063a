import QtQuick
import Velk.App

//! A line of the chat at a table.
Item {
    id: row

    required property int userId
    required property string userName
    required property string avatarUrl
    required property string time
    required property bool isMine
    required property string message
    required property real messageId
    required property bool isSticker
    required property string stickerImage

    //! The message was touched, to be reported; one's own never are.
    signal reported(point where)

    implicitHeight: words.y + (isSticker ? 262 : words.height)

    MouseArea {
        objectName: "message"
        enabled: !row.isMine
        anchors.fill: parent
        onClicked: mouse => row.reported(Qt.point(mouse.x, mouse.y))
    }
    UserFace {
        id: face
        visible: !row.isMine
        width: 84
        anchors.bottom: parent.bottom
        userId: row.userId
        avatarUrl: row.avatarUrl
    }
    Label {
        id: who
        visible: !row.isMine
        x: 104
        text: row.userName
        size: Theme.captionSize
        color: Theme.lilac
    }
    ChatBubble {
        id: words
        visible: !row.isSticker
        x: row.isMine ? row.width - width : 104
        y: row.isMine ? 0 : who.height
        text: row.message
        time: row.time
        own: row.isMine
        maximumWidth: row.width - 220
    }
    Loader {
        active: row.isSticker
        x: row.isMine ? row.width - 262 : 104
        y: words.y
        sourceComponent: Picture {
            width: 262
            height: 262
            source: row.stickerImage
            Label {
                visible: !row.stickerImage
                anchors.centerIn: parent
                text: "استیکر"
                color: Theme.lilac
            }
        }
    }
}

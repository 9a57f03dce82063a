import QtQuick
import Velk.App

//! A message between the user and the support.
Item {
    id: row

    required property int index
    required property bool isMine
    required property string message
    //! "1403/09/30  20:10:04"
    required property string fullTime
    //! Whether the support has read it.
    property bool isSeen: false
    //! The first greeting has no date; what stands in its place is of no use to anybody.
    readonly property bool isDated: !fullTime.startsWith("1000/")

    implicitHeight: words.height

    Avatar {
        visible: !row.isMine
        x: Theme.margin
        y: parent.height - height
        width: 92
        source: "avatars/avatar-09"
    }
    ChatBubble {
        id: words
        objectName: row.isMine ? "ownMessage" : "supportMessage"
        x: row.isMine ? row.width - width - Theme.margin : 144
        own: row.isMine
        receipt: row.isSeen ? 2 : 1
        text: row.message
        time: row.isDated ? row.fullTime : ""
        maximumWidth: Math.min(800, row.width - 180)
    }
}

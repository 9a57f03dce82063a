import QtQuick
import Velk.App

//! One message of a conversation: own ones at the right, others at the left.
Surface {
    id: bubble

    //! As it was written.
    required property string text
    //! Already formatted, for instance "20:14".
    required property string time
    required property bool own
    //! Own messages only: 0 on its way, 1 sent, 2 read.
    property int receipt: 0
    property bool edited: false
    property real maximumWidth: 784
    //! Room kept above the text, for something at least this wide.
    property real headHeight: 0
    property real headWidth: 0
    //! Where its lines begin.
    property int alignment: Text.AlignRight

    implicitWidth: Math.min(maximumWidth, Math.max(message.width, stamp.width, headWidth) + 64)
    implicitHeight: message.y + message.height + 51
    radius: 40
    tail: own ? Surface.RightTail : Surface.LeftTail
    color: own ? Theme.turquoiseDeep : Theme.ivory
    edge: 6
    edgeColor: own ? Theme.ownEdge : Theme.ivoryEdge

    Label {
        id: message
        anchors { right: parent.right; rightMargin: 32 }
        y: 12 + bubble.headHeight
        width: Math.min(implicitWidth, bubble.maximumWidth - 64)
        text: bubble.text
        color: bubble.own ? "white" : Theme.ink
        horizontalAlignment: bubble.alignment
        wrapMode: Text.Wrap
        elide: Text.ElideNone
        lineHeight: 1.2
    }
    Row {
        id: stamp
        anchors { left: parent.left; leftMargin: 30; bottom: parent.bottom; bottomMargin: 4 }
        spacing: 10
        NumberLabel {
            value: bubble.time
            bold: false
            size: Theme.smallestSize
            color: bubble.own ? "white" : Theme.inkSoft
        }
        Picture {
            objectName: "editedTag"
            visible: bubble.edited
            width: 28
            height: 28
            anchors.verticalCenter: parent.verticalCenter
            source: "ui/edit"
            tint: bubble.own ? "white" : Theme.inkSoft
        }
        Item {
            visible: bubble.own && bubble.receipt > 0
            width: bubble.receipt > 1 ? 46 : 34
            height: 34
            anchors.verticalCenter: parent.verticalCenter
            Picture {
                width: 34
                height: 34
                source: "ui/check"
                tint: "white"
            }
            Picture {
                visible: bubble.receipt > 1
                x: 12
                width: 34
                height: 34
                source: "ui/check"
                tint: "white"
            }
        }
    }
}

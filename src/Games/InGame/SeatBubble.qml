import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit

//! What a seat's player has just said or thrown, beside its face.
SceneObject {
    id: item

    property alias chair: bubble.chair
    //! It stands right of the face, not left.
    property bool growsRight: false

    width: plate.width
    height: plate.height
    transformOrigin: growsRight ? Item.Left : Item.Right
    z: 10

    StickerMessage { id: bubble }
    Surface {
        id: plate
        width: bubble.sticker ? 190 : Math.min(words.implicitWidth + 56, 620)
        height: bubble.sticker ? 190 : 96
        radius: 36
        color: Theme.ivory
        edge: 8
        edgeColor: Theme.ivoryEdge
        tail: item.growsRight ? Surface.LeftTail : Surface.RightTail
        elevation: 2
        Picture {
            visible: bubble.sticker
            anchors.centerIn: parent
            anchors.verticalCenterOffset: -4
            width: 164
            height: 164
            source: bubble.sticker
        }
        Label {
            id: words
            anchors { fill: parent; leftMargin: 28; rightMargin: 28; bottomMargin: 8 }
            text: bubble.text
        }
    }
}

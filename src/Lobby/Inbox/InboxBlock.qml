import QtQuick
import Velk.App
import Velk.Inbox

//! One block of a message's content.
Item {
    id: block

    required property var modelData
    //! Milliseconds until it comes in, and how long that takes.
    property int wait: 0
    property int time: 300

    height: shape.item ? shape.item.height : 0
    visible: content.view !== InboxContent.Nothing
    opacity: 0
    scale: 0.8
    Component.onCompleted: {
        content.Setup(modelData);
        entrance.start();
    }

    InboxContent { id: content }
    SequentialAnimation {
        id: entrance
        PauseAnimation { duration: block.wait }
        ParallelAnimation {
            NumberAnimation { target: block; property: "opacity"; to: 1; duration: block.time }
            NumberAnimation { target: block; property: "scale"; to: 1; duration: block.time; easing.type: Easing.OutBack }
        }
    }
    Loader {
        id: shape
        width: parent.width
        sourceComponent: [null, textRoot, linkRoot, imageRoot][content.view]
    }

    Component {
        id: textRoot
        Label {
            text: content.text
            size: 44
            wrapMode: Text.Wrap
            elide: Text.ElideNone
        }
    }
    Component {
        id: linkRoot
        Surface {
            height: 136
            radius: Theme.inputRadius
            color: "#1F1FB6B0"
            border: 4
            borderColor: Theme.turquoise
            Touch { objectName: "openLink"; onClicked: content.OpenCurrentLink() }
            Picture { id: hook; anchors { right: parent.right; rightMargin: 32; verticalCenter: parent.verticalCenter } width: 60; height: 60; source: "ui/share"; tint: Theme.turquoiseDeep }
            Label {
                anchors { right: hook.left; rightMargin: 24; left: arrow.right; leftMargin: 24; verticalCenter: parent.verticalCenter }
                text: content.text
                size: Theme.sectionSize
                bold: true
                color: Theme.turquoiseDeep
            }
            Picture { id: arrow; anchors { left: parent.left; leftMargin: 30; verticalCenter: parent.verticalCenter } width: 48; height: 48; source: "ui/forward"; tint: Theme.turquoiseDeep }
        }
    }
    Component {
        id: imageRoot
        Surface {
            // Until the picture is there, and where there is none
            height: width * (content.imageRatio || 0.56)
            radius: Theme.rowRadius
            color: Theme.inkWash
            Picture {
                objectName: "picture"
                anchors.fill: parent
                source: content.image
                radius: Theme.rowRadius
            }
            Touch { objectName: "openPicture"; onClicked: content.OpenCurrentLink() }
        }
    }
}

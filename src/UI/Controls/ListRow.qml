import QtQuick
import Velk.App

//! One entry of a list: picture at the right, a name and a line below it, and what can be done at the left.
IvoryCard {
    id: row

    //! As it was written.
    required property string name
    //! Words of the app; their digits are shown in Persian.
    property string detail
    //! Words of a person, in place of `detail`.
    property string message
    //! Portrait; for anything else set `picture`.
    property string portrait
    property bool online: false
    property Component picture: Avatar {
        source: row.portrait
        online: row.online
    }
    //! What stands at the left, most often a Button 108 high.
    property Component action
    //! Where a touch on the entry leads, for one whose button leads elsewhere.
    property string leadsTo

    signal clicked

    implicitHeight: leadsTo ? 220 : 160
    radius: Theme.rowRadius
    edge: 10
    elevation: 1

    Touch { onClicked: row.clicked() }
    Loader {
        id: face
        sourceComponent: row.picture
        anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
    }
    Loader {
        id: deed
        sourceComponent: row.action
        anchors { left: parent.left; leftMargin: 28; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
    }
    Item {
        anchors { left: deed.right; right: face.left; top: parent.top; bottom: parent.bottom; leftMargin: 24; rightMargin: 28; bottomMargin: row.leadsTo ? 72 : 10 }

        readonly property bool single: !row.detail && !row.message

        Label {
            width: parent.width
            y: parent.single ? (parent.height - height) / 2 : parent.height / 2 - height + 10
            text: row.name
            size: Theme.nameSize
            bold: true
        }
        Label {
            visible: row.message
            width: parent.width
            y: parent.height / 2 - 4
            text: row.message
            size: Theme.secondarySize
            color: Theme.inkSoft
            maximumLineCount: 1
        }
        NumberLabel {
            visible: !row.message && row.detail
            width: parent.width
            y: parent.height / 2 - 4
            value: row.detail
            bold: false
            size: Theme.secondarySize
            color: Theme.inkSoft
        }
    }
    Loader {
        active: row.leadsTo
        anchors { right: face.left; rightMargin: 28; bottom: parent.bottom; bottomMargin: 24 }
        sourceComponent: Row {
            layoutDirection: Qt.RightToLeft
            spacing: 10
            Label {
                text: row.leadsTo
                size: Theme.bodySize
                bold: true
                color: Theme.turquoiseDeep
            }
            Picture {
                anchors.verticalCenter: parent.verticalCenter
                width: 34
                height: 34
                source: "ui/forward"
                tint: Theme.turquoiseDeep
            }
        }
    }
}

import QtQuick
import Velk.App

//! Somebody in a list: portrait, name, user name, and what can be done with them at the left.
IvoryCard {
    id: row

    property string name
    property string userName
    property var user
    property int place: 0
    default property alias deeds: side.data

    implicitHeight: 168
    radius: Theme.rowRadius
    edge: 10
    elevation: 1
    // What is scaled to nothing would take touches anywhere on the screen
    enabled: scale > 0

    //! For a row that is new: it grows from nothing, a little after the one above.
    function popIn() {
        scale = 0;
        arrival.start();
    }

    SequentialAnimation {
        id: arrival
        PauseAnimation { duration: 50 * row.place }
        NumberAnimation { target: row; property: "scale"; to: 1; duration: 400; easing.type: Easing.OutBack }
    }
    Avatar {
        id: portrait
        width: 116
        anchors { right: parent.right; rightMargin: 26; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
        user: row.user
        buttonAction: ProfileImage.ShowMiniProfile
    }
    Row {
        id: side
        anchors { left: parent.left; leftMargin: 26; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
        spacing: 18
    }
    Item {
        anchors { right: portrait.left; left: side.right; rightMargin: 28; leftMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
        height: 104
        objectName: "names"
        Touch { onClicked: portrait.profileImageButtonClick() }
        Label { width: parent.width; y: 26 - height / 2; text: row.name; size: Theme.nameSize; bold: true }
        Label { width: parent.width; y: 78 - height / 2; text: row.userName ? "\u200E@" + row.userName : ""; size: Theme.secondarySize; color: Theme.inkSoft }
    }
}

import QtQuick
import Velk.App

//! One entry of the side menu, with a switch at its left where it has one.
Glass {
    id: entry

    required property string icon
    required property string text
    property bool isSwitch: false
    property bool checked: false
    //! Which of the entries it is; later ones pop in later.
    property int place: 0
    property bool shown: false
    //! Something new waits there.
    property bool marked: false

    signal clicked

    implicitHeight: 124
    color: touch.pressed ? Theme.night500 : Theme.glass
    // What is scaled to nothing would take touches anywhere on the screen
    enabled: scale > 0
    onShownChanged: {
        entrance.stop();
        if (!shown) return;
        scale = 0;
        entrance.start();
    }
    SequentialAnimation {
        id: entrance
        PauseAnimation { duration: entry.place * Theme.menuItemDelay }
        NumberAnimation { target: entry; property: "scale"; to: 1; duration: Theme.menuItemTime; easing.type: Easing.OutBack; easing.overshoot: 1.3 }
    }

    Picture {
        id: symbol
        width: 60
        height: 60
        anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter }
        source: entry.icon
        tint: Theme.saffronLight
    }
    Loader {
        active: entry.marked
        anchors { horizontalCenter: symbol.right; verticalCenter: symbol.top }
        sourceComponent: RedDot { objectName: "dot" }
    }
    Heading {
        anchors { right: symbol.left; rightMargin: 24; left: parent.left; leftMargin: 24; verticalCenter: parent.verticalCenter }
        text: entry.text
        size: 38
        color: Theme.ivory
    }
    Loader {
        active: entry.isSwitch
        anchors { left: parent.left; leftMargin: 24; verticalCenter: parent.verticalCenter }
        sourceComponent: Switch { checked: entry.checked; enabled: false }
    }
    Touch {
        id: touch
        onClicked: entry.clicked()
    }
}

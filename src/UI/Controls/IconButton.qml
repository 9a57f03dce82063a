import QtQuick
import Velk.App

//! A square button with an icon only, and the number of new things behind it.
Block {
    id: button

    required property string icon
    property int iconSize: 52
    property bool mirror: false
    //! Shown as a badge when above 0.
    property int count: 0
    //! For screen readers; an icon says nothing to them.
    property string description
    //! A second tap on its spot, right after the first, does nothing.
    property bool tapsOnce: false
    readonly property bool pressed: touch.pressed

    signal clicked

    Accessible.role: Accessible.Button
    Accessible.name: description
    style: Theme.Night
    implicitWidth: 96
    implicitHeight: 96
    press: touch.pressed ? 1 : 0
    Behavior on press {
        NumberAnimation {
            duration: touch.pressed ? Theme.pressTime : Theme.releaseTime
            easing.type: touch.pressed ? Easing.OutQuad : Easing.OutBack
        }
    }

    Touch {
        id: touch
        takesEachTap: button.icon === "ui/back" // by several pages; a cross may lie over a form
        onClicked: {
            if (button.tapsOnce) SecondTap.ignoreOn(touch);
            button.clicked();
        }
    }
    Picture {
        width: button.iconSize
        height: width
        x: (button.width - width) / 2
        y: button.faceCenter - height / 2
        source: button.icon
        tint: button.textColor
        mirror: button.mirror
    }
    Loader {
        active: button.count > 0
        x: -10
        y: -12
        sourceComponent: Badge { count: button.count }
    }
}

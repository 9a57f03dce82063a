import QtQuick
import Velk.App

//! A setting that is on or off.
Glass {
    id: setting

    required property string title
    required property string icon
    required property bool on

    signal switched(bool on)

    height: 128
    Picture {
        id: symbol
        anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter }
        width: 56
        height: 56
        source: setting.icon
        tint: setting.on ? Theme.saffronLight : Theme.lilac
    }
    Label {
        anchors { right: symbol.left; rightMargin: 20; left: control.right; leftMargin: 12; verticalCenter: parent.verticalCenter }
        text: setting.title
        bold: true
        color: setting.on ? Theme.ivory : Theme.lilac
    }
    Switch {
        id: control
        anchors { left: parent.left; leftMargin: 24; verticalCenter: parent.verticalCenter }
        onClicked: setting.switched(checked)
        Binding { target: control; property: "checked"; value: setting.on }
    }
}

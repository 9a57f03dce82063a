import QtQuick
import Velk.App

//! The look of a short message of the app.
Surface {
    id: toast

    enum Kind { Plain, Success, Error, Warning, Info }

    required property string text
    property int kind: Toast.Plain
    property real maximumWidth: 900

    readonly property color tone: [Theme.message, Theme.success, Theme.error, Theme.warning, Theme.info][kind]

    implicitWidth: words.width + 188
    implicitHeight: 104
    radius: height / 2
    color: tone
    edge: 8
    edgeColor: Qt.darker(tone, 1.35)
    elevation: 2

    Surface {
        id: disc
        width: 64
        height: 64
        radius: 32
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
        color: "#33FFFFFF"
        Picture {
            anchors.centerIn: parent
            width: 38
            height: 38
            source: ["ui/info", "ui/check", "ui/close", "ui/warning", "ui/info"][toast.kind]
            tint: "white"
        }
    }
    NumberLabel {
        id: words
        anchors { right: disc.left; rightMargin: 44; verticalCenter: disc.verticalCenter }
        width: Math.min(implicitWidth, toast.maximumWidth - 188)
        value: toast.text
        size: 34
        color: "white"
    }
}

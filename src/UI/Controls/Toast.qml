import QtQuick
import Velk.App

//! The look of a short message of the app.
Surface {
    id: toast

    enum Kind { Plain, Success, Error, Warning, Info }

    required property string text
    property int kind: Toast.Plain
    //! A picture in the disc; empty for none.
    property string icon: ["ui/info", "ui/check", "ui/close", "ui/warning", "ui/info"][kind]
    property real maximumWidth: 900

    readonly property color tone: [Theme.message, Theme.success, Theme.error, Theme.warning, Theme.info][kind]

    implicitWidth: words.width + (disc.visible ? 188 : 120)
    implicitHeight: 104
    radius: height / 2
    color: tone
    edge: 8
    edgeColor: Qt.darker(tone, 1.35)
    elevation: 2

    Surface {
        id: disc
        visible: toast.icon
        width: 64
        height: 64
        radius: 32
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
        color: "#33FFFFFF"
        Picture {
            anchors.centerIn: parent
            readonly property bool isGlyph: toast.icon.startsWith("ui/")
            width: isGlyph ? 38 : 60
            height: width
            source: toast.icon
            tint: isGlyph ? "white" : "transparent"
        }
    }
    NumberLabel {
        id: words

        readonly property real room: toast.maximumWidth - (disc.visible ? 188 : 120)
        //! What is too long for one line takes two smaller ones.
        readonly property bool isLong: measure.implicitWidth > room

        anchors { right: disc.visible ? disc.left : parent.right; rightMargin: disc.visible ? 44 : 60; verticalCenter: disc.verticalCenter }
        width: isLong ? room : implicitWidth
        value: toast.text
        size: isLong ? 28 : 34
        lineHeight: 1
        color: "white"
        wrapMode: isLong ? Text.Wrap : Text.NoWrap
        maximumLineCount: isLong ? 2 : 1
        horizontalAlignment: isLong ? Text.AlignHCenter : Text.AlignRight
    }
    NumberLabel {
        id: measure
        visible: false
        value: toast.text
        size: 34
    }
}

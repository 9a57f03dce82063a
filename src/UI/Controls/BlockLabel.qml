import QtQuick
import Velk.App

//! Words on a coloured block, with the darker copy below that gives them depth. They shrink to `maximumWidth`
//! rather than being cut.
Item {
    id: label

    required property string text
    required property Block block
    property int size: Theme.buttonSize
    property real maximumWidth: Infinity

    readonly property string shownText: Theme.persianNumbers(text)
    readonly property real naturalWidth: face.implicitWidth
    readonly property real fit: Math.min(1, Math.max(Theme.smallestSize / size, maximumWidth / face.implicitWidth))

    implicitWidth: Math.min(maximumWidth, face.implicitWidth)
    implicitHeight: size * 1.5

    Label {
        x: face.x
        y: face.y + label.block.shadeDepth
        width: face.width
        scale: face.scale
        font: face.font
        text: label.shownText
        color: label.block.shadeColor
        horizontalAlignment: Text.AlignHCenter
    }
    Label {
        id: face
        anchors.centerIn: parent
        width: Math.min(implicitWidth, label.maximumWidth / label.fit)
        scale: label.fit
        font: Theme.displayFont(label.shownText, label.size)
        text: label.shownText
        color: label.block.textColor
        horizontalAlignment: Text.AlignHCenter
    }
}

import QtQuick
import Velk.App

//! Text as it was written: names, messages, anything typed. Never markup, and digits stay as they are.
Text {
    property int size: Theme.bodySize
    property bool bold: false

    font: Theme.bodyFont(size, bold)
    color: Theme.ink
    textFormat: Text.PlainText
    horizontalAlignment: Text.AlignRight
    verticalAlignment: Text.AlignVCenter
    elide: Text.ElideRight
    lineHeight: wrapMode === Text.NoWrap ? 1 : Theme.wrappedLineHeight
}

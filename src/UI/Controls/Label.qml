import QtQuick
import Velk.App

//! Text as it was written: names, messages, anything typed. Never markup, and digits stay as they are. On a
//! single line, breaks become blanks.
LabelText {
    property string text
    property int size: Theme.bodySize
    property bool bold: false

    shownText: wrapMode === Text.NoWrap ? Theme.oneLine(text) : text
    font: Theme.bodyFont(size, bold)
    color: Theme.ink
    textFormat: Text.PlainText
    horizontalAlignment: Text.AlignRight
    verticalAlignment: Text.AlignVCenter
    elide: Text.ElideRight
    lineHeight: wrapMode === Text.NoWrap ? 1 : Theme.wrappedLineHeight
}

import QtQuick
import Velk.App

//! Text as it was written: names, messages, anything typed. Never markup, and digits stay as they are. On a
//! single line, breaks become blanks.
LabelText {
    property string text
    property int size: Theme.bodySize
    property bool bold: false

    // The body's face has lower lines than the display's. With this around them, words of both stand at one height
    // wherever a layout puts them.
    topPadding: font.family === Theme.bodyFamily ? 0.35 * font.pixelSize : 0
    bottomPadding: wrapMode === Text.NoWrap ? 0.57 * topPadding : 0
    shownText: wrapMode === Text.NoWrap ? Theme.oneLine(text) : text
    font: Theme.bodyFont(size, bold)
    color: Theme.ink
    textFormat: Text.PlainText
    horizontalAlignment: Text.AlignRight
    verticalAlignment: Text.AlignVCenter
    elide: Text.ElideRight
    lineHeight: wrapMode === Text.NoWrap ? 1 : Theme.wrappedLineHeight
}

import QtQuick
import Velk.App
import Velk.Host

//! What a Label shows may differ from its `text`, which is a property of its own there. With any Persian letter in it,
//! it reads from right to left.
Text {
    property string shownText

    text: TextTools.rightToLeft(shownText)
}

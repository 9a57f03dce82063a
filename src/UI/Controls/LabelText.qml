import QtQuick

//! What a Label shows may differ from its `text`, which is a property of its own there.
Text {
    property string shownText

    text: shownText
}

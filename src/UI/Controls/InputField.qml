import QtQuick
import Velk.App

//! One line of text to type, right to left, with what is wrong with it below.
Item {
    id: field

    property alias text: input.text
    property alias input: input
    property string placeholder
    //! Turns the frame red and stands below; empty for none.
    property string error
    //! The round form of the chat.
    property bool pill: false

    signal accepted

    implicitWidth: 496
    implicitHeight: frame.height + (error ? 48 : 0)

    Surface {
        id: frame
        width: parent.width
        height: field.pill ? 104 : 112
        radius: field.pill ? height / 2 : Theme.inputRadius
        color: Theme.ivory
        border: 5
        borderColor: field.error ? Theme.pomegranate : input.activeFocus ? Theme.turquoise : Theme.ivoryShade

        TextInput {
            id: input
            anchors { fill: parent; leftMargin: 32; rightMargin: 32 }
            font: Theme.bodyFont(Theme.bodySize)
            color: Theme.ink
            selectionColor: Theme.turquoise
            selectedTextColor: "white"
            horizontalAlignment: TextInput.AlignRight
            verticalAlignment: TextInput.AlignVCenter
            selectByMouse: true
            clip: true
            maximumLength: TextLength.Line
            onAccepted: field.accepted()
            //! What is pasted may have several lines. Bindings of the text stay.
            onTextChanged: {
                const at = text.search(/[\n-\r\u0085\u2028\u2029]/);
                if (at < 0) return;
                const cursor = cursorPosition;
                remove(at, at + 1);
                insert(at, " ");
                cursorPosition = cursor;
            }
        }
        Label {
            visible: !input.text && !input.preeditText
            anchors { fill: input }
            text: field.placeholder
            color: Theme.inkSoft
        }
    }
    Loader {
        active: field.error
        anchors { left: parent.left; right: parent.right; top: frame.bottom; leftMargin: 16; rightMargin: 16 }
        sourceComponent: NumberLabel {
            value: field.error
            bold: false
            size: Theme.captionSize
            color: Theme.rose
        }
    }
}

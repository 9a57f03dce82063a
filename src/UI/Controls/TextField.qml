import QtQuick
import Velk.App
import Velk.Host

//! Several lines to type.
Surface {
    id: field

    property alias text: input.text
    property alias input: input
    property string placeholder
    //! What is typed or pasted beyond it is dropped.
    property int maximumLength: TextLength.Letter

    implicitHeight: 216
    radius: Theme.inputRadius
    color: Theme.ivory
    border: 5
    borderColor: input.activeFocus ? Theme.turquoise : Theme.ivoryShade

    Flickable {
        id: view
        anchors { fill: parent; leftMargin: 32; rightMargin: 32; topMargin: 18; bottomMargin: 18 }
        contentHeight: input.height
        clip: true
        boundsBehavior: Flickable.StopAtBounds

        TextEdit {
            id: input
            width: parent.width
            height: Math.max(implicitHeight, view.height)
            textFormat: TextEdit.PlainText
            font: Theme.bodyFont(Theme.bodySize)
            color: Theme.ink
            selectionColor: Theme.turquoise
            selectedTextColor: "white"
            horizontalAlignment: TextEdit.AlignRight
            wrapMode: TextEdit.Wrap
            selectByMouse: true
            onTextChanged: {
                const excess = length - field.maximumLength;
                if (excess <= 0) return;
                // What was put in last ends at the cursor
                const end = cursorPosition >= excess ? cursorPosition : length;
                remove(TextTools.cutText(text, end - excess).length, end);
            }
            onCursorRectangleChanged: {
                if (cursorRectangle.y < view.contentY)
                    view.contentY = cursorRectangle.y;
                else if (cursorRectangle.y + cursorRectangle.height > view.contentY + view.height)
                    view.contentY = cursorRectangle.y + cursorRectangle.height - view.height;
            }
        }
    }
    Label {
        visible: !input.text && !input.preeditText
        anchors { left: parent.left; right: parent.right; top: parent.top; leftMargin: 32; rightMargin: 32; topMargin: 18 }
        text: field.placeholder
        color: Theme.inkSoft
        wrapMode: Text.Wrap
    }
}

import QtQuick
import Velk.Host

//! A plain text that shows its first characters only, laid out as a whole from the start: no line moves and
//! no letter changes its form while the text is revealed.
TextEdit {
    id: edit

    property color textColor: "black"
    //! Characters shown; -1 for all.
    property real revealed: -1
    readonly property int characterCount: TextTools.characterCount(text)

    property string _words

    function _reveal() {
        select(0, revealed < 0 ? length : TextTools.characterEnd(text, Math.floor(revealed)));
    }

    textFormat: TextEdit.PlainText
    readOnly: true
    OpacityGroup.blocksTouches: false
    persistentSelection: true
    wrapMode: TextEdit.Wrap
    // What is selected is what is seen
    color: "transparent"
    selectionColor: "transparent"
    selectedTextColor: textColor
    onRevealedChanged: _reveal()
    // Comes for selections as well
    onTextChanged: {
        if (text === _words) return;
        _words = text;
        _reveal();
    }
    Component.onCompleted: _reveal()
}

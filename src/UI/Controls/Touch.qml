import QtQuick
import Velk.App

//! The touch area of a control: fills it, and reaches beyond small ones to the least size a finger needs.
MouseArea {
    //! 44 pixels on a tall phone.
    readonly property int least: 104

    anchors.centerIn: parent
    width: parent ? Math.max(parent.width, least) : 0
    height: parent ? Math.max(parent.height, least) : 0
    // The word that a phone's keyboard is still composing belongs to what is saved or sent
    onPressed: Qt.inputMethod.commit()
}

import QtQuick
import Velk.App

//! The search box above a list: night glass, with the loupe at the right and a cross that empties it.
Glass {
    id: field

    property alias text: input.text
    property string placeholder

    signal edited(string text)

    implicitHeight: 104
    radius: height / 2
    color: Theme.well
    border: text ? 5 : 3
    borderColor: text ? Theme.turquoise : Theme.wellBorder

    Picture {
        id: loupe
        width: 48
        height: 48
        anchors { right: parent.right; rightMargin: 36; verticalCenter: parent.verticalCenter }
        source: "ui/search"
        tint: field.text ? Theme.turquoiseLight : Theme.lilac
    }
    TextInput {
        id: input
        anchors { right: loupe.left; left: parent.left; top: parent.top; bottom: parent.bottom; rightMargin: 24; leftMargin: 100 }
        font: Theme.bodyFont(Theme.bodySize)
        color: "white"
        selectionColor: Theme.turquoise
        horizontalAlignment: TextInput.AlignRight
        verticalAlignment: TextInput.AlignVCenter
        clip: true
        onTextEdited: field.edited(Theme.oneLine(text))
    }
    Label {
        visible: !input.text && !input.preeditText
        anchors.fill: input
        text: field.placeholder
        color: Theme.lilac
    }
    Item {
        visible: field.text
        width: 104
        height: 104
        Picture { anchors.centerIn: parent; width: 44; height: 44; source: "ui/close"; tint: Theme.lilac }
        Touch { onClicked: field.edited("") }
    }
}

import QtQuick
import Velk.App

//! A setting with several numbers to choose from: side by side, or as a list when there are many.
Column {
    id: setting

    required property string title
    //! `options` and `index`, as RoomConfigPanel gives them.
    required property var choice
    readonly property list<string> texts: Array.from(choice.options ?? []).map(number => Theme.persianNumbers(number))

    signal chosen(int index)

    visible: texts.length > 0
    spacing: 12

    Label {
        width: parent.width - 16
        text: setting.title
        bold: true
        color: Theme.ivory
    }
    Loader {
        width: parent.width
        sourceComponent: setting.texts.length > 7 ? many : few
    }
    Component {
        id: few
        Segments {
            options: setting.texts
            currentIndex: setting.choice.index ?? 0
            onSelected: index => setting.chosen(index)
        }
    }
    Component {
        id: many
        DropDownField {
            id: field
            options: setting.texts
            onCurrentIndexChanged: if (currentIndex !== setting.choice.index) setting.chosen(currentIndex)
            Binding { target: field; property: "currentIndex"; value: setting.choice.index ?? 0 }
        }
    }
}

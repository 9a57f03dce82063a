import QtQuick
import Velk.App
import Velk.Host

//! Day, month and year of a date, from right to left.
SceneObject {
    id: view

    readonly property PersianDatePicker picker: picker

    implicitWidth: 900
    implicitHeight: 112

    component List: DropDownField {
        required property int chosen

        height: view.height
        ControlEvents.onChanged: index => picked(index)
        onChosenChanged: currentIndex = chosen
        Component.onCompleted: currentIndex = chosen

        signal picked(int index)
    }

    PersianDatePicker { id: picker }
    Row {
        anchors.fill: parent
        layoutDirection: Qt.RightToLeft
        spacing: 20
        List {
            objectName: "day"
            width: (view.width - 40) * 0.26
            options: picker.days
            chosen: picker.dayIndex
            onPicked: index => picker.chooseDay(index)
        }
        List {
            objectName: "month"
            width: (view.width - 40) * 0.42
            options: picker.months
            chosen: picker.monthIndex
            onPicked: index => picker.chooseMonth(index)
        }
        List {
            objectName: "year"
            width: (view.width - 40) * 0.32
            options: picker.years
            chosen: picker.yearIndex
            onPicked: index => picker.chooseYear(index)
        }
    }
}

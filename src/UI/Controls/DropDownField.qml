import QtQuick
import Velk.App
import Velk.Host

//! A choice among several texts, which opens as a list that stands at the present one.
DropDown {
    id: field

    implicitWidth: 300
    implicitHeight: 112
    onIsOpenChanged: if (isOpen) Qt.callLater(showCurrent)

    function showCurrent() {
        const rows = Array.from(list?.children ?? []).find(child => child instanceof ListView);
        rows?.positionViewAtIndex(currentIndex, ListView.Center);
    }

    Surface {
        anchors.fill: parent
        radius: Theme.inputRadius
        color: Theme.ivory
        border: 5
        borderColor: field.isOpen ? Theme.turquoise : Theme.ivoryShade

        Label {
            anchors { fill: parent; rightMargin: 32; leftMargin: 72 }
            text: field.currentText
        }
        Picture {
            anchors { left: parent.left; leftMargin: 24; verticalCenter: parent.verticalCenter }
            width: 40
            height: 40
            source: "ui/forward"
            tint: Theme.inkSoft
            rotation: field.isOpen ? 90 : -90
        }
    }
    frame: Component {
        Surface {
            radius: Theme.inputRadius
            color: Theme.cardWhite
            border: 4
            borderColor: Theme.ivoryShade
            elevation: 3
        }
    }
    row: Component {
        Item {
            property string text
            property bool chosen

            implicitHeight: 96
            width: parent ? parent.width : 0
            Surface {
                visible: parent.chosen
                anchors { fill: parent; margins: 8 }
                radius: 26
                color: Theme.inkWash
            }
            Label {
                anchors { fill: parent; rightMargin: 32; leftMargin: 20 }
                text: parent.text
                bold: parent.chosen
            }
        }
    }
}

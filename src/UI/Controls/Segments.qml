import QtQuick
import Velk.App

//! A choice of a few, side by side; the first is at the right.
Glass {
    id: segments

    required property list<string> options
    property int currentIndex: 0

    signal selected(int index)

    implicitHeight: 112
    radius: Theme.rowRadius

    Repeater {
        model: segments.options
        delegate: Item {
            id: cell

            required property string modelData
            required property int index
            readonly property bool isCurrent: index === segments.currentIndex

            width: (segments.width - 16) / segments.options.length
            height: segments.height
            x: segments.width - 8 - (index + 1) * width

            Touch { onClicked: segments.selected(cell.index) }
            Loader {
                active: cell.isCurrent
                anchors { fill: parent; topMargin: 8; bottomMargin: 8 }
                sourceComponent: Block {
                    id: block
                    style: Theme.Turquoise
                    elevation: 0
                    BlockLabel {
                        anchors.horizontalCenter: parent.horizontalCenter
                        y: block.faceCenter - height / 2
                        text: cell.modelData
                        block: block
                        size: Theme.bodySize
                        maximumWidth: block.width - 24
                    }
                }
            }
            Heading {
                visible: !cell.isCurrent
                anchors.fill: parent
                anchors.bottomMargin: 8
                text: Theme.persianNumbers(cell.modelData)
                size: Theme.bodySize
                color: Theme.lilac
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
}

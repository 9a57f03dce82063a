import QtQuick
import Velk.App

//! A choice of a few, side by side; the first is at the right.
Glass {
    id: segments

    required property list<string> options
    property int currentIndex: 0
    //! The chosen one grows by so much, until it fills its place.
    property real currentScale: 1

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

            objectName: "segment" + index
            width: (segments.width - 16) / segments.options.length
            height: segments.height
            x: segments.width - 8 - (index + 1) * width
            scale: isCurrent ? segments.currentScale : 1
            Behavior on scale { NumberAnimation { duration: 300; easing.type: Easing.OutBack } }

            Touch { onClicked: segments.selected(cell.index) }
            Loader {
                active: cell.isCurrent
                anchors.centerIn: parent
                width: cell.width / segments.currentScale
                height: (cell.height - 16) / segments.currentScale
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

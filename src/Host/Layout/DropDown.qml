import QtQuick
import Velk.Host

//! What a drop-down does, without a look: put the closed control's picture inside and give it `row` and
//! `frame`. The open list lies above everything on its canvas and can be found as a child object named
//! "Dropdown List".
Item {
    id: dropDown

    //! The texts to choose from.
    property var options: []
    property int currentIndex: 0
    readonly property string currentText: options[currentIndex] ?? ""
    //! One option, with the properties `text`, `chosen` and a height of its own.
    required property Component row
    //! The ground of the list.
    property Component frame
    property real maximumHeight: 640
    readonly property bool isOpen: list !== null
    property Item list: null

    signal clicked

    function open() {
        if (isOpen || options.length === 0)
            return;
        let top = dropDown;
        while (top.parent && !(top instanceof ScreenCanvas))
            top = top.parent;
        list = layer.createObject(dropDown, { parent: top });
    }
    function close() {
        if (list)
            list.destroy();
        list = null;
    }

    onVisibleChanged: if (!visible) close()

    MouseArea {
        anchors.fill: parent
        onClicked: {
            dropDown.open();
            dropDown.clicked();
        }
    }

    Component {
        id: layer

        MouseArea {
            id: outside

            readonly property point below: dropDown.mapToItem(parent, 0, dropDown.height)
            readonly property point above: dropDown.mapToItem(parent, 0, 0)
            readonly property bool fitsBelow: below.y + rows.height <= height || above.y < height - below.y

            objectName: "Dropdown List"
            anchors.fill: parent
            z: ScreenCanvas.PopupOrder
            onClicked: dropDown.close()
            onWheel: wheel => wheel.accepted = true

            BackHandler {
                order: -1000
                onBack: dropDown.close()
            }
            Loader {
                anchors.fill: rows
                sourceComponent: dropDown.frame
            }
            ListView {
                id: rows
                x: outside.above.x
                y: outside.fitsBelow ? outside.below.y : outside.above.y - height
                width: dropDown.width
                height: Math.min(contentHeight, dropDown.maximumHeight)
                clip: true
                boundsBehavior: Flickable.StopAtBounds
                model: dropDown.options
                delegate: Loader {
                    id: option

                    required property int index
                    required property string modelData

                    width: rows.width
                    sourceComponent: dropDown.row
                    onLoaded: {
                        item.text = Qt.binding(() => option.modelData);
                        item.chosen = Qt.binding(() => option.index === dropDown.currentIndex);
                    }
                    MouseArea {
                        anchors.fill: parent
                        onClicked: {
                            dropDown.currentIndex = option.index;
                            dropDown.close();
                        }
                    }
                }
            }
        }
    }
}

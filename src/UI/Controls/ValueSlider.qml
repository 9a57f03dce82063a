import QtQuick
import QtQuick.Templates as T
import Velk.App

//! A number between `from`, at the right, and `to`, chosen by dragging.
Item {
    id: control

    property alias value: slider.value
    property alias from: slider.from
    property alias to: slider.to
    property alias stepSize: slider.stepSize

    //! After `value` has changed by a touch.
    signal moved

    implicitWidth: 496
    implicitHeight: 96

    T.Slider {
        id: slider
        anchors.fill: parent
        LayoutMirroring.enabled: true
        onMoved: control.moved()

        background: Surface {
            y: (slider.height - height) / 2
            height: 24
            radius: 12
            color: Theme.night950
            border: 3
            borderColor: Theme.wellBorder
        }
        handle: Surface {
            x: slider.visualPosition * (slider.width - width)
            y: (slider.height - height) / 2
            width: 68
            height: 68
            radius: 34
            color: slider.pressed ? "white" : Theme.turquoise
            elevation: 1
        }
    }
}

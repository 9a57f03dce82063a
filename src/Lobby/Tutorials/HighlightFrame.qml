import QtQuick
import Velk.App

//! The frame round a lit element, with which it pulses. It lies beside the element, in the same parent.
Surface {
    required property Item element
    required property color colour

    x: element.x - 10
    y: element.y - 10
    width: element.width + 20
    height: element.height + 20
    scale: element.scale
    radius: (element.radius ?? 36) + 10
    border: 12
    borderColor: colour
}

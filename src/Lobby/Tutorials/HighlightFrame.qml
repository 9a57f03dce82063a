import QtQuick
import Velk.App

//! The frame round a lit element, with which it pulses. It lies beside the element, in the same parent.
Surface {
    //! Null once it has gone with its page.
    required property Item element
    required property color colour

    visible: element !== null
    x: (element?.x ?? 0) - 10
    y: (element?.y ?? 0) - 10
    width: (element?.width ?? 0) + 20
    height: (element?.height ?? 0) + 20
    scale: element?.scale ?? 1
    radius: (element?.radius ?? 36) + 10
    border: 12
    borderColor: colour
}

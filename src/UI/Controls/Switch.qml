import QtQuick
import Velk.App

//! On or off; on is at the left, where reading ends.
Surface {
    id: control

    property bool checked: false

    //! After `checked` has changed by a touch.
    signal clicked

    implicitWidth: 128
    implicitHeight: 80
    radius: height / 2
    color: checked ? Theme.success : Theme.night950
    border: 3
    borderColor: checked ? Theme.success : Theme.wellBorder

    Touch {
        onClicked: {
            control.checked = !control.checked;
            control.clicked();
        }
    }
    Surface {
        width: 68
        height: 68
        radius: 34
        y: 6
        x: control.checked ? 6 : control.width - width - 6
        color: control.checked ? "white" : Theme.lilac
        Behavior on x { NumberAnimation { duration: Theme.releaseTime; easing.type: Easing.OutQuad } }
    }
}

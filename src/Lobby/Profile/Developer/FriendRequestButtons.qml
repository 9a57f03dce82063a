import QtQuick
import Velk.App
import Velk.Profile

//! Asks for a friendship, or answers such a request.
Row {
    id: pair

    required property PanelRequestToFriend request

    layoutDirection: Qt.RightToLeft
    spacing: 24
    Button {
        visible: pair.request.requestShown
        enabled: pair.request.requestEnabled
        width: (pair.width - 24) / 2
        height: 128
        text: pair.request.requestButtonText
        style: Theme.Green
        onClicked: pair.request.RequestButtonClick()
    }
    Button {
        visible: pair.request.rejectShown
        width: (pair.width - 24) / 2
        height: 128
        text: "رد"
        style: Theme.Red
        onClicked: pair.request.RejectButtonClick()
    }
}

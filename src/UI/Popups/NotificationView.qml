import QtQuick
import Velk.App
import Velk.Host

SceneObject {
    anchors.fill: parent

    Item {
        id: slot
        width: parent.width
        height: parent.height

        Notification {
            readonly property bool isGlyph: !popup.hasSender && (!popup.icon || popup.icon.startsWith("ui/"))

            anchors.horizontalCenter: parent.horizontalCenter
            y: 28 + popup.coveredTop
            title: popup.title
            text: popup.message
            portrait: isGlyph ? "" : popup.icon
            from: popup.hasSender ? popup.from : undefined
            icon: isGlyph ? popup.icon || ["ui/bell", "ui/close", "ui/warning"][popup.type] : ""
            iconColor: [Theme.violet, Theme.pomegranate, Theme.saffronDeep][popup.type]
            remaining: popup.remaining
            onClicked: popup.tapCard()
            onClosed: popup.tapClose()
        }
    }

    NotificationPopup {
        id: popup
        popupRect: slot
    }
}

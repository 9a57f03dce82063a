import QtQuick
import Velk.App
import Velk.Rooms

//! The games that can be watched now.
Item {
    id: page

    required property RunningGamePanel panel

    Ground { anchors.fill: parent }
    Header {
        id: header
        title: "بازی‌های در جریان"
        leftIcon: "ui/refresh"
        onBack: page.panel.RoomPanelBackButon()
        onLeftClicked: page.panel.RefreshListButton()
    }
    RoomCards {
        anchors { left: parent.left; right: parent.right; top: header.bottom; bottom: parent.bottom; leftMargin: Theme.margin; rightMargin: Theme.margin }
        rooms: page.panel.rooms
        isLoaded: page.panel.isLoaded
        isOnline: page.panel.isOnline
        emptyIcon: "ui/watch"
        emptyTitle: "الان کسی بازی نمی‌کند"
        emptyText: "کمی بعد دوباره سر بزن، یا خودت یک بازی راه بینداز تا بقیه تماشا کنند."
    }
}

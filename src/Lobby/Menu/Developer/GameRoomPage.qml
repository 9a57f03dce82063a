import QtQuick
import Velk.App
import Velk.Host
import Velk.Menu

//! One game's own page: the user's progress above its rooms, running games, help and shop.
SceneObject {
    id: page

    //! Another page of the lobby is shown now.
    signal movedOn

    PanelGameRoom { id: room }

    ServerPicture {
        id: icon
        width: 200
        height: 200
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 16
        source: "ui/play"
        path: room.icon
    }
    Heading {
        anchors { right: icon.left; rightMargin: 32 }
        y: 20
        text: room.name
        color: Theme.ivory
    }
    Row {
        anchors { right: icon.left; rightMargin: 32 }
        y: 120
        spacing: 16
        layoutDirection: Qt.RightToLeft
        Chip { text: room.level }
        Chip { text: room.played }
        Chip { text: room.win }
    }
    Segments {
        x: Theme.margin
        y: 250
        width: parent.width - 2 * Theme.margin
        options: ["اتاق‌ها", "در حال بازی", "راهنما", "فروشگاه"]
        currentIndex: room.page
        onSelected: (index) => [room.ShowRooms, room.ShowRunningGame, room.ShowHelp, room.ShowShpo][index]()
    }
    Label {
        id: intro
        anchors.centerIn: parent
        visible: room.page >= 0
        color: Theme.lilac
        text: ["با دیگران در یک اتاق بنشین و بازی کن.", "بازی‌های دیگران را تماشا کن.", "قانون‌های بازی را ورق بزن.", "سکه، الماس و بلیت بازی."][Math.max(0, room.page)]
    }
    Button {
        objectName: "openGamePage"
        visible: intro.visible
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 64 }
        width: 560
        text: "نشان بده"
        style: Theme.Green
        onClicked: if (room.OpenPage()) page.movedOn()
    }
}

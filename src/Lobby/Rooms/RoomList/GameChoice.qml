import QtQuick
import Velk.App
import Velk.Menu
import Velk.Rooms

//! The games in lists that fold, each leading to its rooms.
Item {
    id: page

    required property GameChoicePanel panel

    Ground { anchors.fill: parent }
    Header {
        id: header
        title: "انتخاب بازی"
        onBack: page.panel.BackButtonClick()
    }
    GameChoicePage {
        anchors { fill: parent; topMargin: header.height }
    }
}

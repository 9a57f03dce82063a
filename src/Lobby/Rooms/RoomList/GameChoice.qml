import QtQuick
import Velk.App
import Velk.Menu
import Velk.Rooms

//! The games in lists that fold, each leading to its rooms.
Item {
    id: page

    required property GameChoicePanel panel

    Ground { anchors.fill: parent }
    GameChoicePage {
        anchors { fill: parent; topMargin: header.height }
    }
    // What scrolls disappears below the header
    Ground {
        width: parent.width
        height: header.height + fade
        wholeHeight: page.height
        fade: 32
    }
    Header {
        id: header
        title: "انتخاب بازی"
        onBack: page.panel.BackButtonClick()
    }
}

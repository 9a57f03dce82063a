import QtQuick
import Velk.App

//! The older home page, which has the main side menu.
OlderPage {
    id: page

    required property PanelHome panel

    tab: 0
    Component.onCompleted: panel.sideMain = side.menu

    Picture {
        parent: page.body
        anchors.centerIn: parent
        width: 660
        height: 660
        source: "parts/medallion"
        Picture { anchors.centerIn: parent; width: 300; height: 300; source: "currency/cup" }
    }
    SideMainView { id: side; onExitChosen: page.panel.ExitGame() }
}

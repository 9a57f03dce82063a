import QtQuick
import Velk.App
import Velk.Host

//! The bar above the older pages: who is signed in, or back and the page's title.
SceneObject {
    id: bar

    property string title
    property bool hasMenu: true
    readonly property alias panel: panel

    implicitHeight: 160
    height: 160
    anchors { left: parent.left; right: parent.right }

    TopPanel { id: panel }
    Header {
        title: panel.isBasic ? bar.title : ""
        rightIcon: panel.isBasic ? "ui/back" : ""
        leftIcon: bar.hasMenu ? "ui/menu" : ""
        onBack: panel.GoBack()
        onLeftClicked: panel.HandelSideBar()
    }
    Avatar {
        id: portrait
        visible: !panel.isBasic
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 20
        width: 120
        user: panel.user
    }
    Column {
        visible: !panel.isBasic
        anchors { right: portrait.left; rightMargin: 24; left: parent.left; leftMargin: 160; verticalCenter: portrait.verticalCenter }
        Label { width: parent.width; text: panel.name; size: Theme.nameSize; bold: true; color: Theme.ivory }
        Label { width: parent.width; text: panel.username ? "\u200E@" + panel.username : ""; size: Theme.secondarySize; color: Theme.lilac }
    }
}

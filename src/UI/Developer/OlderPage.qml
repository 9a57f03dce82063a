import QtQuick
import Velk.App

//! One of the older pages, between the two older bars. Without a title, the upper bar shows who is signed in.
Item {
    id: page

    property string title
    //! The tab of the lower bar that the page belongs to; -1 for none.
    property int tab: -1
    //! What lies between the bars.
    readonly property alias body: body

    function greet() {
        if (title || !visible) return;
        upper.panel.SetHomeUI();
        upper.panel.SetImageProfile();
    }

    onVisibleChanged: greet()
    Component.onCompleted: {
        upper.panel.SetLayout(title ? 1 : 0);
        greet();
    }

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    TopPanelView { id: upper; title: page.title; hasMenu: !page.title }
    Item {
        id: body
        anchors { fill: parent; topMargin: upper.height + 16; bottomMargin: lower.height + 40 }
    }
    BottomPanelView { id: lower; currentIndex: page.tab }
}

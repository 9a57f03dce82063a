import QtQuick
import Velk.App
import Velk.Support

//! The user's letters to the support, and the way to a new one.
Item {
    id: page

    required property PanelTicketList panel

    Ground { anchors.fill: parent }
    Item {
        visible: page.panel.isLoaded && list.contentHeight < list.height - 760
        anchors.fill: parent
        Picture { anchors.horizontalCenter: parent.horizontalCenter; y: parent.height - 940; width: 900; height: 900; source: "parts/glow-turquoise"; opacity: 0.4 }
        Picture { anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 208 } width: 540; height: 641; source: "narrator/think" }
    }
    ListView {
        id: list
        anchors { fill: parent; topMargin: 160; bottomMargin: 264 }
        topMargin: 16
        clip: true
        spacing: 22
        model: page.panel.rows
        delegate: TicketCard {
            required property var modelData
            required property int index
            objectName: "ticket" + index
            x: Theme.margin
            width: ListView.view.width - 2 * Theme.margin
            subject: modelData.subject
            date: modelData.date
            ticketGroup: modelData.group
            category: modelData.category
            onClicked: page.panel.Click(index)
        }
    }
    Label {
        visible: page.panel.isLoaded && list.count === 0
        y: Math.max(260, (parent.height - 849) / 2)
        width: parent.width
        text: "هنوز تیکتی نفرستاده‌ای."
        color: Theme.lilac
        horizontalAlignment: Text.AlignHCenter
    }
    Header {
        title: "تیکت‌های من"
        leftIcon: "ui/refresh"
        onBack: page.panel.BackButtonClick()
        onLeftClicked: page.panel.GetListTicket()
    }
    Button {
        objectName: "newTicket"
        tapsOnce: true
        x: Theme.margin
        anchors { bottom: parent.bottom; bottomMargin: 64 }
        width: parent.width - 2 * Theme.margin
        height: 168
        style: Theme.Green
        icon: "ui/plus"
        text: "تیکت تازه"
        onClicked: page.panel.ShowCreateNewTicketPanel()
    }
}

import QtQuick
import Velk.App
import Velk.Chat
import Velk.Host

//! The conversations, under three filters and a search.
SceneObject {
    id: page

    //! What waits to be read here. What is said in a room is read at its table.
    readonly property int unread: hub.badges[SocialUIManager.PrivateChat]

    anchors.fill: parent
    Component.onCompleted: hub.listen()

    SocialUIManager { id: hub }

    //! The chosen filter is larger and ivory; a number tells what is unread below it.
    component TabUI: Item {
        id: filter
        required property string text
        required property string icon
        required property int tab
        readonly property int count: hub.badges[tab]
        readonly property bool chosen: hub.currentTab === tab

        objectName: "chatFilter" + tab
        width: (page.width - 2 * Theme.margin - 2 * 20) / 3
        height: 104
        scale: chosen ? 1 : 0.94
        Behavior on scale { NumberAnimation { duration: 300; easing.type: Easing.OutBack } }
        onCountChanged: if (count > 0) punch.restart()

        Surface {
            anchors.fill: parent
            radius: height / 2
            topColor: filter.chosen ? Theme.ivoryTop : Theme.glass
            color: filter.chosen ? Theme.ivory : Theme.glass
            edge: filter.chosen ? 8 : 0
            edgeColor: Theme.ivoryEdge
            border: filter.chosen ? 0 : 3
            borderColor: Theme.glassBorder
            elevation: filter.chosen ? 1 : 0
        }
        Row {
            anchors { centerIn: parent; verticalCenterOffset: filter.chosen ? -4 : 0 }
            layoutDirection: Qt.RightToLeft
            spacing: 16
            Picture {
                width: 46
                height: 46
                anchors.verticalCenter: parent.verticalCenter
                source: filter.icon
                tint: filter.icon.startsWith("dice") ? "transparent" : filter.chosen ? Theme.turquoiseDeep : Theme.lilac
            }
            Heading {
                anchors.verticalCenter: parent.verticalCenter
                text: filter.text
                size: Theme.buttonSizeSmall
                color: filter.chosen ? Theme.ink : Theme.lilac
            }
        }
        Badge {
            id: badge
            visible: count > 0
            count: filter.count
            x: 4
            y: -10
            SequentialAnimation {
                id: punch
                NumberAnimation { target: badge; property: "scale"; to: 1.2; duration: 100; easing.type: Easing.OutQuad }
                NumberAnimation { target: badge; property: "scale"; to: 1; duration: 200; easing.type: Easing.OutBack }
            }
        }
        Touch { onClicked: hub.currentTab = filter.tab }
    }

    SearchField {
        objectName: "searchChats"
        x: Theme.margin
        width: parent.width - 2 * Theme.margin
        placeholder: "جستجو در گفتگوها"
        text: hub.search
        onEdited: text => hub.search = text
    }
    ListView {
        id: list

        anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin; topMargin: 248 }
        clip: true
        spacing: 18
        topMargin: 16
        bottomMargin: 40
        model: hub.rows
        delegate: ConversationUIItem {
            width: ListView.view.width
            Component.onCompleted: if (hub.rows.greet(row.id) && !list.moving) popIn()
            onOpened: hub.OnClickItem(row.id)
            onMenuWanted: menu.openFor(this)
        }
    }
    Row {
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 132
        layoutDirection: Qt.RightToLeft
        spacing: 20
        TabUI { text: "همه"; icon: "ui/inbox"; tab: SocialUIManager.All }
        TabUI { text: "خصوصی"; icon: "ui/chat"; tab: SocialUIManager.PrivateChat }
        TabUI { text: "اتاق‌ها"; icon: "dice/ivory-5"; tab: SocialUIManager.GameRoom }
    }
    EmptyNote { icon: "ui/chat"; text: list.count === 0 ? hub.emptyText : "" }
    // What the three dots of a row open; a touch beside it closes it
    MouseArea {
        id: menu
        property real chat
        property point place

        function openFor(row) {
            chat = row.row.id;
            place = row.mapToItem(page, 28, 120);
            visible = true;
        }

        visible: false
        anchors.fill: parent
        onClicked: visible = false
        Connections {
            target: hub.rows
            function onRowsRemoved() { menu.visible = false; }
            function onRowsMoved() { menu.visible = false; }
        }
        Surface {
            x: menu.place.x
            y: Math.min(menu.place.y, page.height - height - 20)
            width: 420
            height: 116
            radius: 36
            color: Theme.night700
            border: 3
            borderColor: Theme.night500
            elevation: 3
            Picture { id: bin; width: 48; height: 48; anchors { right: parent.right; rightMargin: 32; verticalCenter: parent.verticalCenter } source: "ui/trash"; tint: Theme.rose }
            Label { anchors { right: bin.left; rightMargin: 24; verticalCenter: parent.verticalCenter } text: "حذف گفتگو"; color: Theme.rose; bold: true }
            MouseArea {
                objectName: "deleteChat"
                anchors.fill: parent
                onClicked: {
                    menu.visible = false;
                    hub.OnClickDeleteConversation(menu.chat);
                }
            }
        }
    }
}

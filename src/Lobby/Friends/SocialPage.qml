import QtQuick
import Velk.App
import Velk.Friends
import Velk.Host

//! The social tab: conversations, friends, and requests.
SceneObject {
    id: page

    //! 0 conversations, 1 friends with their requests.
    property int place: 0

    //! What waits for the user on this tab.
    readonly property int unread: chats.count + friends.requestCount

    anchors.fill: parent
    Component.onCompleted: friends.findController()
    onActiveInSceneChanged: {
        if (activeInScene)
            friends.countRequests();
        else
            place = 0; // whoever comes here looks for messages first
    }

    component Star: Block {
        id: star
        property bool favourite
        signal clicked
        width: 100
        height: 100
        style: favourite ? Theme.Yellow : Theme.Ivory
        Touch { onClicked: star.clicked() }
        Picture {
            width: 58
            height: 58
            x: (parent.width - width) / 2
            y: parent.faceCenter - height / 2
            source: star.favourite ? "ui/favourite" : "ui/favourite-off"
            tint: star.favourite ? Theme.inkGold : Theme.inkSoft
        }
    }

    CountedSegments {
        id: places
        objectName: "socialPlaces"
        x: Theme.margin
        y: 12
        width: parent.width - 2 * Theme.margin
        options: ["گفتگوها", "دوستان", "درخواست‌ها"]
        counts: [chats.count, 0, friends.requestCount]
        currentIndex: friends.requestsShown ? 2 : page.place
        onSelected: index => {
            page.place = Math.min(index, 1);
            if (index === 2)
                friends.OpenRequestPanel();
            else if (friends.requestsShown)
                friends.OpenMainPanel();
        }
    }
    Item {
        anchors { fill: parent; topMargin: 152; bottomMargin: 188 }
        clip: true

        SceneObject {
            active: page.place === 0
            anchors.fill: parent

            FeaturePage {
                id: chats
                tab: "conversations"
            }
        }
        SceneObject {
            active: page.place !== 0
            anchors.fill: parent

            FriendPageManager { id: friends }
            SearchField {
                id: search
                objectName: "searchPeople"
                visible: !friends.requestsShown
                x: Theme.margin
                width: parent.width - 2 * Theme.margin
                placeholder: "جستجوی نام یا نام کاربری"
                text: friends.searchText
                onEdited: text => friends.searchText = text
            }
            ListView {
                id: people
                anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin; topMargin: friends.requestsShown ? 0 : 128 }
                clip: true
                spacing: 18
                topMargin: 4
                bottomMargin: 40
                model: friends.requestsShown ? friends.requests : friends.rows
                delegate: PersonRow {
                    id: row
                    required property var entry
                    required property int index
                    readonly property int relation: entry.relation ?? -1
                    readonly property bool asks: friends.requestsShown || relation === 2
                    readonly property bool free: friends.actingId !== entry.id
                    objectName: "person" + entry.id
                    width: ListView.view.width
                    place: Math.max(0, Math.min(index, 8))
                    name: entry.name
                    userName: entry.username
                    user: entry.user
                    Component.onCompleted: if (people.model.greet(entry.id) && !people.moving) popIn()
                    Star {
                        objectName: "star"
                        visible: row.entry.kind === "friend"
                        favourite: row.entry.favourite ?? false
                        enabled: row.free
                        onClicked: friends.toggleFavourite(row.entry.id)
                    }
                    Button { objectName: "add"; tapsOnce: true; visible: row.relation === 0; width: 232; height: 108; text: "دوستی"; icon: "ui/add-friend"; style: Theme.Green; enabled: row.free; onClicked: friends.add(row.entry.id) }
                    Button { objectName: "takeBack"; tapsOnce: true; visible: row.relation === 1; width: 232; height: 108; text: "لغو"; icon: "ui/undo"; style: Theme.Purple; enabled: row.free; onClicked: friends.cancelRequest(row.entry.id, row.entry.request) }
                    IconButton { objectName: "refuse"; tapsOnce: true; visible: row.asks; width: 108; height: 108; icon: "ui/close"; style: Theme.Ivory; enabled: row.free; onClicked: friends.answer(row.entry.id, row.entry.request, false) }
                    IconButton { objectName: "accept"; tapsOnce: true; visible: row.asks; width: 108; height: 108; icon: "ui/check"; style: Theme.Green; enabled: row.free; onClicked: friends.answer(row.entry.id, row.entry.request, true) }
                }
            }
            EmptyNote { icon: "ui/friends"; text: friends.emptyText }
        }
    }
}

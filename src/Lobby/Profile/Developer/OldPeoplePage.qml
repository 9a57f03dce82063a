import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! The older page of people: friends, their requests and the search, with a side menu of its own.
OlderPage {
    id: page

    required property PanelPeopel panel

    title: "دوستان"
    tab: 2
    Component.onCompleted: {
        panel.pages = [friendsPage, requestsPage, searchPage];
        sideButton.SetMenu(PanelType.People);
    }

    component People: SceneObject {
        id: people

        required property OldFriendList list
        required property string nobody

        anchors.fill: parent
        OlderNote { visible: rows.count === 0; icon: "ui/friends"; text: people.nobody }
        ListView {
            id: rows
            anchors.fill: parent
            clip: true
            spacing: 16
            model: people.list.rows
            delegate: ListRow {
                required property var modelData
                width: rows.width
                name: modelData.Name ?? ""
            }
        }
    }

    SceneObject {
        x: Theme.margin
        y: 32
        ButtonSideMenu { id: sideButton; sideFriend: side }
        IconButton { objectName: "peopleMenu"; icon: "ui/menu"; onClicked: sideButton.ShowActivePanel() }
    }
    Item {
        parent: page.body
        anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }

        Segments {
            id: tabs
            width: parent.width
            options: ["دوستان من", "درخواست‌ها", "جستجو"]
            currentIndex: searchPage.active ? 2 : requestsPage.active ? 1 : 0
            onSelected: index => [page.panel.ShowPanelListFriends, page.panel.ShowPanelListRequestFriends, page.panel.ShowPanelFindFriends][index]()
        }
        Item {
            anchors { fill: parent; topMargin: tabs.height + 24 }

            People {
                id: friendsPage
                list: friends
                nobody: "هنوز دوستی نداری"
                PanelListFriends { id: friends }
            }
            People {
                id: requestsPage
                active: false
                list: requests
                nobody: "درخواستی نیامده است"
                PanelListRequestFriend { id: requests }
            }
            SceneObject {
                id: searchPage
                active: false
                anchors.fill: parent
                PanelAddFriend { id: search }
                InputField {
                    width: parent.width
                    text: search.text
                    placeholder: search.placeholder
                    input.onTextEdited: search.text = text
                    onAccepted: search.Search()
                }
            }
        }
    }
    SceneObject {
        id: side
        active: false
        anchors.fill: parent

        SidePeopel { id: menu }
        BackHandler { enabled: side.activeInScene; onBack: menu.ShowMenu() }
        SideSheet {
            entries: [
                { text: "مسدودشده‌ها", icon: "ui/block" },
                { text: "بی‌صداها", icon: "ui/mute" },
                { text: "برگزیده‌ها", icon: "ui/favourite" },
                { text: "مسدود کردن", icon: "ui/block" },
                { text: "گزارش", icon: "ui/report" },
                { text: "حذف دوست", icon: "ui/remove-friend" }
            ]
            onClosed: menu.ShowMenu()

            Heading {
                width: parent.width
                text: "دوستان"
                size: Theme.pageTitleSize
                color: Theme.ivory
            }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! For developers: the people's screens of earlier versions, which no page leads to any more.
SceneObject {
    id: screens

    anchors.fill: parent

    PanelAddFriend { id: search }
    PanelMiniProfile { id: card }
    PanelListFriends { id: friends }
    PanelListRequestFriend { id: requests }
    PanelBlockedListUser { id: blocked }
    PanelFavoriteUser { id: favourites }
    PanelMuteUser { id: muted }

    component Title: Heading { color: Theme.ivory; size: Theme.sectionSize; width: page.width; horizontalAlignment: Text.AlignHCenter }
    component Deed: Button { height: 108; width: (page.width - 40) / 3 }
    //! Numbers that turn; the one in the middle is chosen.
    component Wheel: ListView {
        id: wheel
        required property int place
        signal turned(real at)
        width: (page.width - 40) / 3
        height: 300
        clip: true
        preferredHighlightBegin: 100
        preferredHighlightEnd: 200
        highlightRangeMode: ListView.StrictlyEnforceRange
        // From the first number at 0
        onContentYChanged: if (moving) turned(contentY - originY + 100)
        onCountChanged: positionViewAtIndex(place, ListView.Center)
        delegate: NumberLabel {
            required property int modelData
            required property int index
            readonly property bool chosen: index === wheel.place
            width: wheel.width
            height: 100
            value: String(modelData)
            scale: chosen ? 1.3 : 1
            color: chosen ? "white" : "#9DFFFFFF"
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignVCenter
        }
    }

    Flickable {
        anchors.fill: parent
        contentHeight: page.height + 80
        Column {
            id: page
            x: Theme.margin
            y: 20
            width: parent.width - 2 * Theme.margin
            spacing: 24

            InputField {
                objectName: "oldSearch"
                width: parent.width
                text: search.text
                placeholder: search.placeholder
                input.inputMethodHints: search.searchBy === PanelAddFriend.id || search.searchBy === PanelAddFriend.phoneNumber ? Qt.ImhDigitsOnly : search.searchBy === PanelAddFriend.email ? Qt.ImhEmailCharactersOnly : Qt.ImhNone
                input.onTextEdited: search.text = text
                onAccepted: search.Search()
                Component.onCompleted: input.forceActiveFocus()
            }
            Row {
                spacing: 20
                Deed { text: "Search"; style: Theme.Green; onClicked: search.Search() }
                Deed { text: "Filter"; onClicked: search.ShowFilter() }
                Deed { text: "Default text"; onClicked: search.DefaultText() }
            }
            Column {
                visible: search.filterShown
                width: parent.width
                spacing: 12
                Repeater {
                    model: ["Id", "Name", "User name", "Phone", "E-mail"]
                    delegate: Item {
                        id: way
                        required property string modelData
                        required property int index
                        width: page.width
                        height: 88
                        Switch {
                            checked: search.switches[way.index]
                            onClicked: search.switches = search.switches.map((on, i) => i === way.index ? checked : on)
                        }
                        Label { anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: way.modelData; color: Theme.ivory }
                    }
                }
                Row {
                    spacing: 20
                    Deed { text: "Apply"; style: Theme.Green; onClicked: search.ApplyFilter() }
                    Deed { text: "Cancel"; onClicked: search.CancelFilter() }
                }
            }

            Title { text: "Lists" }
            Repeater {
                model: [["Friends", friends], ["Requests", requests], ["Blocked", blocked], ["Favourites", favourites], ["Muted", muted]]
                delegate: Column {
                    id: list
                    required property var modelData
                    width: page.width
                    spacing: 8
                    NumberLabel {
                        width: parent.width
                        value: list.modelData[0] + ": " + list.modelData[1].rows.length
                        color: Theme.lilac
                    }
                    Repeater {
                        model: list.modelData[1].rows
                        delegate: ListRow {
                            id: row
                            required property var modelData
                            width: page.width
                            name: info.name
                            action: Row {
                                spacing: 12
                                IconButton { icon: info.muted ? "ui/mute" : "ui/sound-on"; onClicked: info.Mute() }
                                IconButton { icon: info.favourite ? "ui/favourite" : "ui/favourite-off"; onClicked: info.Favorite() }
                                IconButton { icon: "ui/block"; onClicked: info.Block() }
                            }
                            Component.onCompleted: info.SetData(modelData)
                            FriendInfo { id: info }
                        }
                    }
                }
            }

            Title { text: "Card" }
            InputField {
                objectName: "cardId"
                width: parent.width
                placeholder: "User id"
                input.inputMethodHints: Qt.ImhDigitsOnly
                onAccepted: card.ShowUser(Number(text))
            }
            Label { width: parent.width; text: card.card.name; color: Theme.ivory; horizontalAlignment: Text.AlignHCenter }
            ScoreTabel {
                visible: card.hasScore
                anchors.horizontalCenter: parent.horizontalCenter
                txtCoin: card.card.coin.text
                txtGem: card.card.gem.text
                txtLevel: card.card.star.text
                txtAge: card.card.age.text
            }
            Row {
                spacing: 20
                Deed { visible: card.canSend; text: "Send request"; style: Theme.Green; onClicked: card.SendRequest() }
                Deed { objectName: "block"; visible: card.canBlock; text: "Block"; style: Theme.Red; onClicked: card.Block() }
                Deed { visible: card.canUnblock; text: "Unblock"; onClicked: card.UnBlock() }
            }

            SceneObject {
                width: parent.width
                height: wheels.height
                UserProfileEditAllBirthData { id: birth }
                Column {
                    id: wheels
                    width: parent.width
                    spacing: 24
                    Title { text: "Birth date" }
                    Row {
                        spacing: 20
                        // The component reckons from the far end of each list
                        Wheel { objectName: "birthDay"; model: birth.days; place: birth.day; onTurned: at => birth.FindSelectedTimeDay(3025 - at) }
                        Wheel { objectName: "birthMonth"; model: birth.months; place: birth.month; onTurned: at => birth.FindSelectedTimeMonth(1125 - at) }
                        Wheel { objectName: "birthYear"; model: birth.years; place: birth.year; onTurned: at => birth.FindSelectedTime(9925 - at) }
                    }
                    Deed { text: "Done"; style: Theme.Green; onClicked: birth.Done() }
                }
            }
        }
    }
}

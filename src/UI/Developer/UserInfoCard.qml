import QtQuick
import Velk.App

//! A user in the older friend lists: who it is, what they have, and what can be done about the friendship.
IvoryCard {
    id: card

    readonly property alias info: info
    readonly property alias face: portrait

    signal chosen(int part)

    component Fact: Row {
        property string icon
        property UserCard fact

        layoutDirection: Qt.RightToLeft
        spacing: 8
        Picture { width: 40; height: 40; source: parent.icon; anchors.verticalCenter: parent.verticalCenter }
        NumberLabel { value: Number(parent.fact.text) || 0; size: Theme.secondarySize; anchors.verticalCenter: parent.verticalCenter }
    }
    component Deed: Button {
        property int part

        visible: info.shownParts & part
        height: 96
        onClicked: card.chosen(part)
    }

    implicitHeight: about.height + (deeds.visible ? 124 : 0) + 76
    radius: Theme.rowRadius

    UserInfo {
        id: info
        profileImage: portrait
    }
    Avatar {
        id: portrait
        anchors { right: parent.right; rightMargin: 28 }
        y: 32
        width: 132
        buttonAction: ProfileImage.ShowMiniProfile
    }
    Column {
        id: about
        anchors { right: portrait.left; left: parent.left; rightMargin: 28; leftMargin: 32 }
        y: 28
        Label { width: parent.width; text: info.name; size: Theme.nameSize; bold: true }
        Label { width: parent.width; visible: text; text: info.userName ? "\u200E@" + info.userName : ""; size: Theme.secondarySize; color: Theme.inkSoft }
        Label { width: parent.width; visible: text; text: info.description; size: Theme.secondarySize; color: Theme.inkSoft; wrapMode: Text.Wrap; maximumLineCount: 2 }
        Row {
            anchors.right: parent.right
            layoutDirection: Qt.RightToLeft
            spacing: 28
            topPadding: 8
            Fact { icon: "currency/coin"; fact: info.coin }
            Fact { icon: "currency/gem"; fact: info.gem }
            Fact { icon: "currency/star"; fact: info.star }
            Surface {
                width: 28
                height: 28
                radius: 14
                color: info.status.color
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
    Row {
        id: deeds
        visible: info.shownParts & (UserInfo.SendRequest | UserInfo.Cancel | UserInfo.Verify | UserInfo.Unblock | UserInfo.Block)
        anchors { right: parent.right; rightMargin: 28 }
        y: about.y + about.height + 20
        layoutDirection: Qt.RightToLeft
        spacing: 20
        Deed { part: UserInfo.SendRequest; text: "درخواست دوستی"; icon: "ui/add-friend"; style: Theme.Green }
        Deed { part: UserInfo.Verify; text: "پذیرفتن"; icon: "ui/check"; style: Theme.Green }
        Deed { part: UserInfo.Cancel; text: "رد کردن"; style: Theme.Red }
        Deed { part: UserInfo.Unblock; text: "رفع مسدودی"; style: Theme.Purple }
        Deed { part: UserInfo.Block; text: "مسدود کردن"; icon: "ui/block"; style: Theme.Red }
    }
}

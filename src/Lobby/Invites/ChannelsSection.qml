import QtQuick
import Velk.App
import Velk.Host
import Velk.Invites

//! Channels to follow, each with a reward.
SceneObject {
    id: page

    anchors.fill: parent

    SocialMediaRewardController { id: tasks }
    SocialMediaRewardListView { id: channels; controller: tasks }

    SectionTitle { text: "دنبال کن، سکه بگیر" }
    ListView {
        id: list
        y: 112
        width: parent.width
        height: parent.height + 40 - y
        clip: true
        spacing: 22
        boundsBehavior: Flickable.StopAtBounds
        model: channels.rows
        footer: Item { width: 1; height: 60 }
        delegate: ChannelRow {
            width: list.width
            view: channels
        }
    }
    Column {
        visible: channels.emptyText
        anchors.centerIn: parent
        spacing: 16
        Picture { anchors.horizontalCenter: parent.horizontalCenter; width: 240; height: 252; source: "channels/news" }
        Label { anchors.horizontalCenter: parent.horizontalCenter; text: channels.emptyText; color: Theme.lilac }
    }
}

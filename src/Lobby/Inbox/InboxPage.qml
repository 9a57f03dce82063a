import QtQuick
import Velk.App
import Velk.Host
import Velk.Inbox

//! The user's messages over the main menu, and the page of the one that is read.
SceneObject {
    id: page

    anchors.fill: parent

    InboxViewController {
        id: inbox
        inboxListPanel: list
        inboxDetailPanel: detail
    }
    MouseArea { anchors.fill: parent }
    Ground { anchors.fill: parent }
    SceneObject {
        id: list
        objectName: "inboxList"
        anchors.fill: parent

        ListView {
            anchors { fill: parent; topMargin: 160 }
            topMargin: 16
            bottomMargin: 48
            clip: true
            spacing: 22
            model: inbox.rows
            delegate: InboxItemUI {
                required property var modelData
                required property int index
                objectName: "message" + modelData.id
                x: Theme.margin
                width: ListView.view.width - 2 * Theme.margin
                message: modelData
                onClicked: inbox.OnInboxItemClicked(modelData.id)
                opacity: 0
                scale: 0.85
                // Rows beyond the first screen come without waiting for those above
                readonly property int wait: index < 9 ? 1000 * inbox.itemStaggerDelay * index : 0
                SequentialAnimation on opacity {
                    PauseAnimation { duration: wait }
                    NumberAnimation { to: 1; duration: 1000 * inbox.fadeDuration }
                }
                SequentialAnimation on scale {
                    PauseAnimation { duration: wait }
                    NumberAnimation { to: 1; duration: 1000 * inbox.fadeDuration; easing.type: Easing.OutBack }
                }
            }
        }
        Column {
            visible: opacity > 0
            opacity: inbox.emptyStateText ? 1 : 0
            anchors.centerIn: parent
            width: Math.min(820, parent.width - 128)
            spacing: 32
            Behavior on opacity { NumberAnimation { duration: 1000 * inbox.fadeDuration } }
            Picture { width: 220; height: 220; anchors.horizontalCenter: parent.horizontalCenter; source: "ui/inbox"; tint: Theme.lilac; opacity: 0.4 }
            Label {
                width: parent.width
                text: inbox.emptyStateText
                color: Theme.lilac
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
            }
        }
        Header {
            title: "پیام‌ها"
            onBack: inbox.CloseInbox()
        }
    }
    SceneObject {
        id: message
        objectName: "inboxMessage"
        active: false
        anchors.fill: parent

        InboxDetailPanel { id: detail }
        IvoryCard {
            x: Theme.margin
            y: 176
            width: parent.width - 2 * Theme.margin
            height: Math.min(column.height + 88, parent.height - y - 48)
            radius: Theme.dialogRadius
            edge: 14

            Flickable {
                anchors { fill: parent; topMargin: 8; bottomMargin: 22 }
                contentHeight: column.height + 56
                clip: true
                boundsBehavior: Flickable.StopAtBounds
                interactive: contentHeight > height

                Column {
                    id: column
                    x: 48
                    y: 24
                    width: parent.width - 96
                    spacing: 26
                    Heading {
                        width: parent.width
                        text: detail.title
                        size: 60
                        wrapMode: Text.Wrap
                    }
                    Item {
                        width: parent.width
                        height: Math.max(about.height, 44)
                        Label {
                            id: about
                            anchors { right: parent.right; left: when.right; leftMargin: 32 }
                            text: detail.description
                            color: Theme.inkSoft
                            wrapMode: Text.Wrap
                        }
                        NumberLabel { id: when; value: detail.date; bold: false; size: Theme.secondarySize; color: Theme.inkSoft }
                    }
                    Repeater {
                        model: detail.blocks
                        delegate: InboxBlock {
                            required property int index
                            width: column.width
                            wait: 1000 * detail.itemStaggerDelay * index
                            time: 1000 * detail.fadeDuration
                        }
                    }
                }
            }
        }
        Header {
            title: "پیام‌ها"
            onBack: detail.OnBackClicked()
        }
    }
}

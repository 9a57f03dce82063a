import QtQuick
import Velk.App

//! One place of a ranking.
Surface {
    id: row

    //! An entry of LeaderboardPanel.
    required property var entry
    //! What is counted: "currency/cup" or "currency/star".
    required property string icon
    readonly property bool self: entry.isOwn ?? false
    readonly property int position: entry.position ?? 0
    readonly property bool first: position >= 1 && position <= 3

    height: 148
    radius: Theme.rowRadius
    topColor: self ? Theme.ownTop : Theme.ivoryTop
    color: self ? Theme.own : Theme.ivoryLow
    edge: 10
    edgeColor: self ? Theme.ownEdge : Theme.ivoryEdge
    elevation: 1

    Item {
        id: place
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
        width: 108
        height: 108
        Repeater {
            model: row.first ? 2 : 0
            delegate: Surface {
                required property int index
                anchors.fill: parent
                rotation: index * 45
                antialiasing: true
                scale: 0.74
                radius: 24
                color: ["", "#F5B32E", "#AEB7D3", "#D9894A"][row.position] ?? "transparent"
            }
        }
        NumberLabel {
            anchors.centerIn: parent
            value: row.position || "–"
            size: row.position > 999 ? 36 : 50
            color: row.first ? ["", Theme.inkGold, Theme.ink, Theme.inkBronze][row.position] : row.self ? "white" : Theme.inkSoft
        }
    }
    Avatar {
        id: portrait
        anchors { right: place.left; rightMargin: 16; verticalCenter: place.verticalCenter }
        width: 108
        user: row.entry.user
        buttonAction: row.self ? ProfileImage.None : ProfileImage.ShowMiniProfile
    }
    Label {
        anchors { right: portrait.left; rightMargin: 24; left: amount.right; leftMargin: 16 }
        y: 10
        text: row.entry.name ?? ""
        size: 40
        bold: true
        color: row.self ? "white" : Theme.ink
    }
    Label {
        anchors { right: portrait.left; rightMargin: 24; left: amount.right; leftMargin: 16 }
        y: 74
        text: row.entry.username ?? ""
        size: 30
        color: row.self ? "white" : Theme.inkSoft
    }
    Picture { id: mark; x: 26; anchors.verticalCenter: place.verticalCenter; width: 76; height: 76; source: row.icon }
    NumberLabel { id: amount; anchors { left: mark.right; leftMargin: 14; verticalCenter: place.verticalCenter } value: row.entry.value ?? 0; size: 46; color: row.self ? "white" : Theme.ink }
    // Up or down since yesterday
    Picture {
        readonly property int move: row.entry.move ?? 0
        visible: move > 1
        anchors { left: amount.right; leftMargin: 10; verticalCenter: place.verticalCenter }
        width: 34
        height: 34
        source: "ui/forward"
        rotation: move === 2 ? 90 : -90
        tint: move === 2 ? (row.self ? "white" : Theme.success) : (row.self ? "#FFD4DA" : Theme.error)
    }
}

import QtQuick
import Velk.App

//! A player of the ranking.
Surface {
    id: row

    //! As LotteryLeaderboardController gives it.
    required property var player
    readonly property bool self: player.isSelf
    readonly property int rank: player.rank ?? 0
    readonly property bool first: rank > 0 && rank <= 3
    readonly property color seal: ["transparent", "#F5B32E", "#AEB7D3", "#D9894A"][first ? rank : 0]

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
        Surface { visible: row.first; anchors.fill: parent; rotation: 45; radius: 24; antialiasing: true; color: row.seal; scale: 0.74 }
        Surface { visible: row.first; anchors.fill: parent; radius: 24; color: row.seal; scale: 0.74 }
        NumberLabel {
            anchors.centerIn: parent
            value: row.rank > 0 ? row.rank : "—"
            size: row.rank > 999 ? Theme.bodySize : 50
            color: row.first ? [Theme.inkGold, Theme.ink, Theme.inkBronze][row.rank - 1] : row.self ? "white" : Theme.inkSoft
        }
    }
    Avatar {
        id: portrait
        anchors { right: place.left; rightMargin: 16; verticalCenter: place.verticalCenter }
        width: 108
        user: row.player.user
        buttonAction: row.self ? ProfileImage.None : ProfileImage.ShowMiniProfile
    }
    Label {
        anchors { right: portrait.left; rightMargin: 24; left: tickets.right; leftMargin: 16 }
        y: row.player.username ? 10 : 38
        text: row.player.name
        size: 40
        bold: true
        color: row.self ? "white" : Theme.ink
    }
    Label {
        anchors { right: portrait.left; rightMargin: 24; left: tickets.right; leftMargin: 16 }
        y: 74
        text: row.player.username
        size: 30
        color: row.self ? "white" : Theme.inkSoft
    }
    Picture { id: ticket; x: 26; anchors.verticalCenter: place.verticalCenter; width: 84; height: 84; source: "currency/ticket" }
    NumberLabel {
        id: tickets
        anchors { left: ticket.right; leftMargin: 16; verticalCenter: place.verticalCenter }
        value: row.player.ticketAmount
        size: 50
        color: row.self ? "white" : Theme.ink
    }
}

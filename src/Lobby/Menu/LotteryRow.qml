import QtQuick
import Velk.App
import Velk.Menu

//! A lottery runs that counts this game: how to see it, and how to play for it.
Item {
    id: row

    required property PanelGameInfo panel
    //! What a match for it costs, as the button says it.
    required property string cost

    implicitHeight: 204

    Surface {
        width: parent.width
        height: 176
        radius: Theme.rowRadius
        topColor: "#FFE3A3"
        color: Theme.saffronLight
        edge: 10
        edgeColor: Theme.saffronDeep

        Picture {
            id: ticket
            width: 92
            height: 92
            anchors { right: parent.right; rightMargin: 16; verticalCenter: parent.verticalCenter; verticalCenterOffset: -5 }
            source: "currency/ticket"
        }
        Heading {
            anchors { right: ticket.left; left: details.right; rightMargin: 10; leftMargin: 10; verticalCenter: ticket.verticalCenter }
            text: Words.menu.lottery
            size: 34
            color: Theme.inkGold
        }
        Button {
            id: details
            objectName: "showLottery"
            anchors { left: play.right; leftMargin: 16; verticalCenter: ticket.verticalCenter }
            width: 176
            height: 136
            size: Theme.buttonSizeSmall
            text: Words.menu.details
            style: Theme.Ivory
            onClicked: row.panel.showLottoryPanelButtonClick()
        }
        Button {
            id: play
            objectName: "playLottery"
            anchors { left: parent.left; leftMargin: 20; verticalCenter: ticket.verticalCenter }
            width: 330
            height: 136
            text: Words.menu.playWithTicket
            size: Theme.buttonSizeMedium
            price: row.cost
            style: Theme.Orange
            onClicked: row.panel.playLottoryButtonClick()
        }
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Spades

//! For developers: the older score panel, with buttons in place of rounds.
SceneObject {
    id: page

    property int king: 1

    ScoresSpades { id: scores }

    component Team: IvoryCard {
        id: team
        required property int number
        required property string total
        required property string gain
        required property bool gains
        width: (parent.width - parent.spacing) / 2
        height: 340
        Column {
            anchors.centerIn: parent
            width: parent.width
            Label {
                width: parent.width
                text: "Team " + team.number + (page.king === team.number ? " (king)" : "")
                color: Theme.inkSoft
                horizontalAlignment: Text.AlignHCenter
            }
            Label {
                objectName: "total" + team.number
                width: parent.width
                text: team.total
                size: Theme.displaySize
                bold: true
                horizontalAlignment: Text.AlignHCenter
            }
            Label {
                objectName: "gain" + team.number
                width: parent.width
                height: 64
                text: team.gain
                size: Theme.sectionSize
                bold: true
                color: team.gains ? Theme.success : Theme.error
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }
    component Round: Button {
        objectName: text
        width: parent.width
        height: 112
        style: Theme.Blue
    }

    Column {
        x: Theme.margin
        width: parent.width - 2 * Theme.margin
        spacing: 24

        Row {
            width: parent.width
            spacing: 24
            Team { number: 1; total: scores.total1; gain: scores.gain1; gains: scores.gains1 }
            Team { number: 2; total: scores.total2; gain: scores.gain2; gains: scores.gains2 }
        }
        Label {
            width: parent.width
            text: scores.won ? "Team 1 has won" : "Team 1 wins at " + scores.target
            bold: scores.won
            color: scores.won ? Theme.saffron : Theme.lilac
            horizontalAlignment: Text.AlignHCenter
        }
        Round { text: "Change the king"; style: Theme.Orange; onClicked: page.king = 3 - page.king }
        Round { text: "Bid made"; onClicked: scores.kingwin(page.king, 120, true, 140) }
        Round { text: "Bid missed"; onClicked: scores.kingwin(page.king, 120, false, 90) }
        Round { text: "Doubled slam won"; onClicked: scores.kingShelam(page.king, 2, true) }
        Round { text: "Slam lost"; onClicked: scores.kingShelam(page.king, 1, false) }
        Round { text: "All tricks, unbid"; onClicked: scores.kingshelemPlus(page.king) }
    }
}

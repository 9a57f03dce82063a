import QtQuick
import Velk.App
import Velk.Backgammon
import Velk.Host

//! For developers: fixes the dice of the table that is open, and changes the bot's strength.
SceneObject {
    BackgamonTestDice { id: test }

    Column {
        width: parent.width - 2 * Theme.margin
        x: Theme.margin
        spacing: 24

        Row {
            spacing: 24
            InputField { id: first; objectName: "firstDie"; width: 200; text: "-1" }
            InputField { id: second; objectName: "secondDie"; width: 200; text: "-1" }
            Button {
                text: "Roll these"
                style: Theme.Blue
                onClicked: test.SetDicesValues(first.text, second.text)
            }
        }
        Surface {
            objectName: "difficulty"
            width: parent.width
            height: 136
            visible: test.hasBot
            radius: Theme.rowRadius
            color: test.colour
            Label {
                anchors.centerIn: parent
                text: "Bot: " + test.difficulty
                bold: true
                color: "white"
            }
            Touch { onClicked: test.SetBotDifficulty() }
        }
    }
}

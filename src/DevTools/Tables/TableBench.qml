import QtQuick
import Velk.App
import Velk.Host

//! Opens tables for practice. At a backgammon table it fixes the dice and changes the bot's strength.
SceneObject {
    PracticeTable { id: practice }
    BackgamonTestDice { id: test }

    Column {
        width: parent.width - 2 * Theme.margin
        x: Theme.margin
        spacing: 24

        Repeater {
            model: [1, 3, 5]
            Button {
                required property int modelData
                width: parent.width
                text: "Backgammon to " + modelData
                onClicked: practice.open("Backgammon", modelData)
            }
        }
        Row {
            spacing: 24
            InputField { id: first; width: 200; text: "-1" }
            InputField { id: second; width: 200; text: "-1" }
            Button {
                text: "Roll these"
                style: Theme.Blue
                onClicked: test.SetDicesValues(first.text, second.text)
            }
        }
        Button {
            width: parent.width
            visible: test.difficulty
            text: "Bot: " + test.difficulty
            style: Theme.Orange
            onClicked: test.SetBotDifficulty()
        }
    }
}

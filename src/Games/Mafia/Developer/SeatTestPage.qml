import QtQuick
import Velk.App
import Velk.Host
import Velk.Mafia

//! For developers: acts for one seat of the Mafia table that is open.
SceneObject {
    MafiaUiPlayerTest {
        id: test
        seat: parseInt(seatField.text)
        target: parseInt(targetField.text)
    }

    component Deed: Button {
        objectName: text
        width: parent.width
        style: Theme.Blue
    }

    Column {
        x: Theme.margin
        width: parent.width - 2 * Theme.margin
        spacing: 24

        Row {
            spacing: 24
            Label { text: "Seat"; height: 100; color: Theme.lilac }
            InputField { id: seatField; objectName: "seat"; width: 200; text: "1" }
            Label { text: "Night target"; height: 100; color: Theme.lilac }
            InputField { id: targetField; objectName: "target"; width: 200; text: "2" }
        }
        Deed { text: "Ask for a challenge, or withdraw it"; onClicked: test.SendChallengeRequest() }
        Deed { text: "Vote, or withdraw the vote"; onClicked: test.SendVoteRequest() }
        Deed { text: "Act at night"; onClicked: test.SendNightTarget() }
    }
}

import QtQuick
import Velk.App
import Velk.DevTools

//! What helps while something else is on screen.
Item {
    Column {
        x: Theme.margin
        y: 16
        width: parent.width - 2 * Theme.margin
        spacing: Theme.gutter
        Repeater {
            model: [
                { text: "Log console (`)", run: DeveloperLists.toggleLog },
                { text: "Time, user and room", run: DeveloperLists.toggleInformation },
                { text: "Picture of the screen (F12)", run: DeveloperLists.takeScreenshot },
                { text: "Look for missing parts", run: DeveloperLists.findMissing }
            ]
            delegate: Button {
                required property var modelData

                width: parent.width
                text: modelData.text
                onClicked: modelData.run()
            }
        }
    }
}

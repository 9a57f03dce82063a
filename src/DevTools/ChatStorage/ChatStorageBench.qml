import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Chats kept on the device, in files or in a database.
SceneObject {
    anchors.fill: parent

    ChatStorageManager { id: manager }
    ChatServiceTester {
        id: tester
        storageManager: manager
        runOnStart: false
    }
    ChatUI {
        id: chat
        storageManager: manager
    }

    Column {
        id: deeds
        x: Theme.margin
        width: parent.width - 2 * x
        spacing: Theme.gutter

        Segments {
            width: parent.width
            options: ["SQLite", "Json"]
            currentIndex: options.indexOf(manager.activeType)
            onSelected: index => manager.choose(index)
        }
        Label { text: "Active store: " + manager.activeType; color: Theme.lilac }
        Button {
            objectName: "selfTest"
            width: parent.width
            style: Theme.Green
            text: "Self-test (erases both stores)"
            onClicked: tester.run()
        }
        Label {
            objectName: "result"
            text: "Passed: " + tester.passCount + "   Failed: " + tester.failCount
            color: tester.failCount > 0 ? Theme.rose : Theme.turquoiseLight
            bold: true
        }
        InputField {
            id: words
            objectName: "message"
            width: parent.width
            placeholder: "Message"
        }
        Row {
            spacing: 16
            Button {
                height: 108
                text: "Send"
                onClicked: chat.SendMessage("sample", words.text)
            }
            Button {
                height: 108
                style: Theme.Night
                text: "Load"
                onClicked: chat.LoadMessages("sample")
            }
        }
    }
    LogView {
        anchors { left: parent.left; right: parent.right; top: deeds.bottom; bottom: parent.bottom; margins: Theme.margin }
    }
}

import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Flights to look at: from the last touch to the wallet's counters, and to a counter of this page.
SceneObject {
    anchors.fill: parent

    CurrencyAnimationTest {
        id: flights
        useWorldPosition: false
        uiSpawnSource: chest
        customTargetUI: counter
    }

    SceneObject {
        id: counter
        objectName: "counter"
        x: Theme.margin + 24
        y: 24
        width: 250
        height: 72

        CurrencyTargetUI { id: amount }
        CurrencyPill {
            anchors.fill: parent
            icon: "currency/coin"
            amount: amount.text
            canAdd: false
        }
    }
    Picture {
        id: chest
        anchors.centerIn: parent
        width: 400
        height: 400
        source: "parts/chest"
    }
    Flow {
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin; bottomMargin: 64 }
        spacing: Theme.gutter
        Repeater {
            model: [
                { key: "Y", text: "To this page's counter" }, { key: " ", text: "Chest to wallet" },
                { key: "C", text: "Coins" }, { key: "D", text: "Diamonds" }, { key: "T", text: "Tickets" },
                { key: "R", text: "Random" }
            ]
            delegate: Button {
                required property var modelData
                height: 108
                style: Theme.Night
                text: modelData.text
                onClicked: flights.play(modelData.key)
            }
        }
    }
}

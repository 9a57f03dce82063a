import QtQuick
import Velk.App

//! A die as it lies or rolls.
Picture {
    id: die

    required property int value
    property bool rolling: false

    property int tumbling: 1

    source: "dice/ivory-" + (rolling ? tumbling : value)

    SequentialAnimation {
        running: die.rolling && die.visible
        loops: Animation.Infinite
        onStopped: die.rotation = 0
        ScriptAction { script: die.tumbling = 1 + (die.tumbling + 1 + Math.floor(Math.random() * 4)) % 6 }
        NumberAnimation { target: die; property: "rotation"; from: 0; to: 90; duration: 90 }
    }
}

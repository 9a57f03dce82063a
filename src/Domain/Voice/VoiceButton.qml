import QtQuick
import Velk.App
import Velk.Host
import Velk.Voice

//! Switches the user's microphone in the voice room; its dot tells how the connection is. There only while there is
//! a voice room.
SceneObject {
    id: place

    property int size: 96
    readonly property MediaStreamController voice: bridge.voice

    implicitWidth: voice?.state > MediaStreamController.RequestingJoinInfo ? size : 0
    implicitHeight: size

    MyVoiceBridge {
        id: bridge
        muteButton: button
    }
    VoiceStatusIndicator {
        statusDot: dot
        connectedColor: Theme.pistachio
        reconnectingColor: Theme.saffron
        disconnectedColor: Theme.lilac
    }
    IconButton {
        id: button
        readonly property bool isOpen: enabled && !place.voice?.isMuted && !place.voice?.lacksMicrophone
        objectName: "voiceButton"
        visible: place.implicitWidth > 0
        width: place.size
        height: place.size
        icon: isOpen ? "ui/mic-on" : "ui/mic-off"
        style: isOpen ? Theme.Night : Theme.Red
        description: isOpen ? "بستن میکروفون" : "باز کردن میکروفون"
    }
    Surface {
        id: dot
        visible: button.visible
        x: -6
        y: -6
        width: 34
        height: 34
        radius: 17
        border: 4
        borderColor: "white"
    }
}

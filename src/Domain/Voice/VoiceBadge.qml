import QtQuick
import Velk.App
import Velk.Host
import Velk.Voice

//! On the face of someone who takes part in the voice room. The user's own badge switches the microphone.
SceneObject {
    id: badge

    required property int userId
    readonly property MediaStreamController voice: indicator.voice
    readonly property bool isOwn: voice?.identity === String(userId)
    readonly property bool isOpen: !isOwn || (voice.canPublish && !voice.isMuted)

    implicitWidth: 68
    implicitHeight: 68

    VoiceStatusIndicator {
        id: indicator
        statusDot: disc
        connectedColor: Theme.pistachio
        reconnectingColor: Theme.saffron
        disconnectedColor: Theme.night500
    }
    Surface {
        id: disc
        objectName: "voiceBadge"
        // Not while asking: where the server allows no voice, that goes on for ever
        visible: badge.voice?.state > MediaStreamController.RequestingJoinInfo
            && (badge.isOwn || badge.voice.heard.includes(String(badge.userId)))
        anchors.fill: parent
        radius: width / 2
        border: 4
        borderColor: Theme.ivory
        elevation: 1
        Accessible.role: badge.isOwn ? Accessible.Button : Accessible.Graphic
        Accessible.name: badge.isOpen ? "میکروفون باز است" : "میکروفون بسته است"

        Rectangle {
            visible: !badge.isOpen
            anchors { fill: parent; margins: 4 }
            radius: width / 2
            color: Theme.pomegranate
        }
        Picture {
            anchors.centerIn: parent
            width: 40
            height: 40
            source: badge.isOpen ? "ui/mic-on" : "ui/mic-off"
            tint: "white"
        }
        Touch {
            enabled: badge.isOwn && badge.voice.canPublish
            onClicked: badge.voice.ToggleMute()
        }
    }
}

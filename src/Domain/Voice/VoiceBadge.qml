import QtQuick
import Velk.App
import Velk.Host
import Velk.Voice

//! On the face of someone who takes part in the voice room. The user's own badge switches the microphone; whether
//! another's is open nobody is told.
SceneObject {
    id: badge

    required property int userId
    readonly property MediaStreamController voice: indicator.voice
    readonly property bool isOwn: voice?.identity === String(userId)
    readonly property bool isClosed: isOwn && (!voice.canPublish || voice.isMuted || voice.lacksMicrophone)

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
        Accessible.name: !badge.isOwn ? "در گفتگوی صوتی است"
            : badge.isClosed ? "میکروفون بسته است" : "میکروفون باز است"

        Rectangle {
            visible: badge.isClosed
            anchors { fill: parent; margins: 4 }
            radius: width / 2
            color: Theme.pomegranate
        }
        Picture {
            anchors.centerIn: parent
            width: 40
            height: 40
            source: !badge.isOwn ? "ui/sound-on" : badge.isClosed ? "ui/mic-off" : "ui/mic-on"
            tint: "white"
        }
        Touch {
            enabled: badge.isOwn && badge.voice.canPublish
            onClicked: badge.voice.ToggleMute()
        }
    }
}

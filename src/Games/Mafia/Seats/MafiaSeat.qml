import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.Mafia

//! A seat of the Mafia table. Marks stand at its inner side, the number at the outer one.
SceneObject {
    id: seat

    required property int place
    required property MafiaUIGameManager table
    //! The user may mark others now, with a tap.
    property bool marking: false

    //! Stands in the left column.
    readonly property bool atLeft: place > 4
    //! From the top.
    readonly property int row: atLeft ? 9 - place : place
    readonly property bool speaks: table.turn === place
    readonly property color mark: player.mark === 1 ? Theme.pomegranate : player.mark === 2 ? Theme.pistachio : "transparent"
    readonly property var signs: [
        { icon: "", colour: Theme.night600 },
        { icon: "ui/mic-on", colour: Theme.pistachioDeep },
        { icon: "ui/mic-off", colour: Theme.night500 },
        { icon: "ui/shield", colour: Theme.saffronDeep },
        { icon: "ui/skull", colour: Theme.night500 }
    ]
    readonly property var sign: thumb.visible ? { icon: "", colour: "" }
        : player.hasVoted ? { icon: "ui/hand", colour: Theme.saffronDeep }
        : player.isDead ? signs[MafiaUIPlayer.Dead] : signs[player.icon]
    readonly property var effects: [
        null,
        { icon: "ui/gun", colour: Theme.pomegranate },
        { icon: "ui/target", colour: Theme.orange },
        { icon: "ui/medic", colour: Theme.pistachio },
        { icon: "ui/notes", colour: Theme.sky },
        { icon: "ui/search", colour: Theme.turquoise },
        { icon: "ui/deal", colour: Theme.violet }
    ]

    objectName: "seat" + place
    x: atLeft ? 48 : 872
    width: 160
    height: 160
    z: nightLayer.canConfirm || nightLayer.canCancel ? 2 : 1

    MafiaUIPlayer {
        id: player
        place: seat.place
        onHandSticker: like => thumb.show(like ? "ui/like" : "ui/dislike")
        onShot: flash.restart()
    }
    MafiaUIGetPlayerEffect { id: nightLayer }

    component Disc: Surface {
        id: disc
        property string icon
        width: 72
        height: 72
        radius: 36
        border: 4
        borderColor: "white"
        elevation: 1
        Picture {
            visible: disc.icon
            anchors.centerIn: parent
            width: 45
            height: 45
            source: disc.icon
            tint: "white"
        }
    }

    Picture {
        visible: seat.speaks
        anchors.centerIn: parent
        width: 330
        height: 330
        source: "parts/glow-saffron"
    }
    Rectangle {
        visible: seat.mark.a > 0
        anchors { fill: parent; margins: -12 }
        radius: width / 2
        color: seat.mark
    }
    Avatar {
        objectName: "face"
        anchors.fill: parent
        user: player.user
        ringColor: seat.speaks ? Theme.saffron : player.isOwner ? Theme.turquoise : Theme.lilac
        opacity: player.isDead ? 0.5 : 1
        buttonAction: seat.marking || seat.table.isNight ? ProfileImage.None : ProfileImage.ShowMiniProfileWithGame
    }
    Rectangle {
        visible: nightLayer.effect === -1 || player.isDead
        anchors.fill: parent
        radius: width / 2
        color: player.isDead ? "#A614122B" : "#99161238"
    }
    Picture {
        visible: nightLayer.effect === -1
        anchors.centerIn: parent
        width: 84
        height: 84
        source: "ui/sleep"
        tint: Theme.lilac
    }
    Loader {
        id: effect
        readonly property var look: seat.effects[nightLayer.effect] ?? null
        active: look
        anchors { fill: parent; margins: -8 }
        sourceComponent: Surface {
            radius: width / 2
            color: Qt.rgba(effect.look.colour.r, effect.look.colour.g, effect.look.colour.b, 0.62)
            border: 10
            borderColor: effect.look.colour
            Picture {
                anchors.centerIn: parent
                width: 104
                height: 104
                source: effect.look.icon
                tint: "white"
            }
        }
    }
    Rectangle {
        id: flare
        anchors { fill: parent; margins: -20 }
        radius: width / 2
        color: Theme.pomegranate
        opacity: 0
        SequentialAnimation {
            id: flash
            loops: 2
            NumberAnimation { target: flare; property: "opacity"; from: 0; to: 0.9; duration: 80 }
            NumberAnimation { target: flare; property: "opacity"; to: 0; duration: 420; easing.type: Easing.OutQuad }
        }
    }
    Touch {
        objectName: "touch"
        enabled: seat.marking || seat.table.isNight
        onClicked: seat.table.isNight ? nightLayer.ClickProfile() : player.ChangeTargetRequest()
    }
    Surface {
        x: seat.atLeft ? -14 : parent.width - width + 14
        y: -10
        width: 62
        height: 62
        radius: 22
        color: player.isOwner ? Theme.turquoiseDeep : Theme.night900
        border: 4
        borderColor: player.isOwner ? Theme.turquoiseLight : "white"
        NumberLabel {
            anchors.centerIn: parent
            value: player.number
            size: Theme.secondarySize
            color: "white"
        }
    }
    Disc {
        objectName: "sign"
        visible: seat.sign.icon
        x: thumb.x
        y: thumb.y
        icon: seat.sign.icon
        color: seat.sign.colour
    }
    Disc {
        id: thumb
        objectName: "thumb"
        function show(picture: string) {
            icon = picture;
            wave.restart();
        }
        visible: wave.running
        x: seat.atLeft ? parent.width - width + 16 : -16
        y: parent.height - height + 4
        color: Theme.saffronDeep
        SequentialAnimation {
            id: wave
            NumberAnimation { target: thumb; property: "scale"; from: 0; to: 1.25; duration: 300; easing.type: Easing.OutBack }
            PauseAnimation { duration: 1800 }
            NumberAnimation { target: thumb; property: "scale"; to: 0; duration: 200; easing.type: Easing.InBack }
        }
    }
    Surface {
        visible: player.votes >= 0
        x: seat.atLeft ? parent.width - 34 : -38
        y: -8
        width: 72
        height: 72
        radius: 26
        color: Theme.saffron
        edge: 8
        edgeColor: Theme.saffronDeep
        NumberLabel {
            anchors { centerIn: parent; verticalCenterOffset: -4 }
            value: Math.max(0, player.votes)
            size: Theme.sectionSize
            color: Theme.inkGold
        }
    }
    Surface {
        readonly property bool isChallenge: player.challengeShown && !seat.table.isNight
        visible: player.role || isChallenge
        anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.bottom; verticalCenterOffset: 16 }
        width: Math.max(150, title.implicitWidth + 40)
        height: 54
        radius: 27
        color: !isChallenge ? Theme.pomegranateDeep : player.challengeAccepted ? Theme.success : Theme.violetDeep
        border: 4
        borderColor: "white"
        Label {
            id: title
            anchors.centerIn: parent
            text: parent.isChallenge ? player.challenge : player.role
            size: Theme.tableSize
            bold: true
            color: "white"
        }
        Touch {
            objectName: "acceptChallenge"
            enabled: parent.isChallenge && player.canAccept
            onClicked: player.AcceptChallenge()
        }
    }
    IconButton {
        objectName: nightLayer.canConfirm ? "confirmTarget" : "cancelTarget"
        visible: nightLayer.canConfirm || nightLayer.canCancel
        x: seat.atLeft ? parent.width - 22 : 22 - width
        anchors.verticalCenter: parent.verticalCenter
        width: Theme.touch
        height: Theme.touch
        icon: nightLayer.canConfirm ? "ui/check" : "ui/close"
        style: nightLayer.canConfirm ? Theme.Green : Theme.Red
        iconSize: 64
        description: nightLayer.canConfirm ? "تایید" : "پس گرفتن"
        onClicked: nightLayer.canConfirm ? nightLayer.SendTarget() : nightLayer.CancelTarget()
    }
    SeatBubble {
        anchors.fill: parent
        chair: seat.place
    }
}

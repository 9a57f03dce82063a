import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit
import Velk.Mafia

//! The Mafia table: ten seats along both sides of a carpet, from the first at the upper right down, then up at the
//! left.
SceneObject {
    id: scene

    MafiaUIGameManager {
        id: game
        nightPanel: night
    }
    MafiaNetwork {}
    GamesTimer { id: timer }
    MafiaUISoundManager { id: narrator }
    MafiaNarratorSoundManager {}
    MafiaUIProfilesNightStateManageMent {}

    TableCanvas {
        Picture {
            anchors.fill: parent
            source: "mafia/day"
            crop: true
        }
        Rectangle {
            anchors.fill: parent
            color: "#26143A5E"
        }
        SceneObject {
            id: night
            objectName: "NightPanel"
            active: false
            anchors.fill: parent
            Picture {
                anchors.fill: parent
                source: "mafia/night"
                crop: true
            }
            Rectangle {
                anchors.fill: parent
                color: "#590D0B20"
            }
        }
        // On tall phones the seats stand further apart, and the carpet and the buttons are larger
        TablePage {
            id: page
            readonly property real seatsTop: 184 + 0.22 * more
            readonly property real seatStep: 228 + 0.13 * more
            visible: game.gameShown

            MafiaCarpet {
                x: 260
                y: page.seatsTop + 2 * page.seatStep - 494
                scale: 1 + 0.00025 * page.more
                night: game.isNight
            }
            Repeater {
                model: 10
                MafiaSeat {
                    required property int index
                    place: index
                    y: page.seatsTop + row * page.seatStep
                    table: game
                    marking: panel.marking
                }
            }
            MafiaBoard {
                x: 270
                y: 460 + 0.4 * page.more
            }
            SceneObject {
                anchors.horizontalCenter: parent.horizontalCenter
                y: floor.y - 88
                MafiaUIOwnerNotification { id: microphone }
                Chip {
                    visible: microphone.shown
                    anchors.horizontalCenter: parent.horizontalCenter
                    text: microphone.text
                    size: Theme.tableSize
                    color: "#E614122B"
                }
            }
            MafiaFloor { id: floor; y: 1440 + 0.7 * page.more }
            MafiaPanel {
                id: panel
                y: floor.y
                buttonHeight: 236 + 0.22 * page.more
                timer: timer
                ownerCard: roles.ownerCard
                isViewer: game.isViewer
            }
            MafiaNotice {
                x: 90
                y: 720 + 0.45 * page.more
                z: 5
            }
        }
        MafiaRolePage {
            id: roles
            timer: timer
            ownPlace: game.ownPlace
        }
        // Over the cards too: they are dealt with a welcome
        TablePage {
            grows: false
            Glass {
                objectName: "caption"
                visible: narrator.caption
                x: 230
                y: 1200
                width: 620
                height: words.height + 48
                color: "#E614122B"
                NumberLabel {
                    id: words
                    objectName: "captionText"
                    anchors.centerIn: parent
                    width: 560
                    value: narrator.caption
                    size: Theme.nameSize
                    color: Theme.ivory
                    wrapMode: Text.Wrap
                    elide: Text.ElideNone
                    horizontalAlignment: Text.AlignHCenter
                }
            }
        }
        LoadingPage {
            loading: loading
            picture: "games/mafia"
            progress: Theme.persianNumbers(Math.floor(loading.value)) + "٪"
            tips: [
                "خوب گوش کن؛ کسی که زیاد عجله دارد، شاید چیزی پنهان می‌کند.",
                "پدرخوانده در استعلام بی‌گناه دیده می‌شود.",
                "نقشت را زود نگو؛ مافیا هم گوش می‌دهد.",
                "روزها صدایت فقط در نوبت خودت می‌رسد."
            ]
            MafiaLoading { id: loading }
        }
        MafiaResultPage {}
        InGamePanel {
            isOnline: game.isOnline
            canTalk: loading.chatShown
            canSwitchVoice: false
            silence: game.silence
        }
    }
}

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
        TablePage {
            grows: false
            visible: game.gameShown

            MafiaCarpet {
                x: 260
                y: 146
                night: game.isNight
            }
            Repeater {
                model: 10
                MafiaSeat {
                    required property int index
                    place: index
                    table: game
                    marking: panel.marking
                }
            }
            MafiaBoard {
                x: 270
                y: 460
            }
            SceneObject {
                anchors.horizontalCenter: parent.horizontalCenter
                y: 1352
                MafiaUIOwnerNotification { id: microphone }
                Chip {
                    visible: microphone.shown
                    anchors.horizontalCenter: parent.horizontalCenter
                    text: microphone.text
                    size: Theme.tableSize
                    color: "#E614122B"
                }
            }
            MafiaFloor {}
            MafiaPanel {
                id: panel
                y: 1440
                timer: timer
                ownerCard: roles.ownerCard
                isViewer: game.isViewer
            }
            MafiaNotice {
                x: 90
                y: 720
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
        }
    }
}

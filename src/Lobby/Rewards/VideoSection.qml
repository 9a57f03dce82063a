import QtQuick
import Velk.App
import Velk.Host
import Velk.Rewards

//! A ladder of prizes: one for each video.
SceneObject {
    id: page

    readonly property real pitch: 236

    anchors.fill: parent

    VideoAdsPanel { id: ads }

    SectionTitle { text: "ویدیو ببین، جایزه بگیر"; time: ads.timerText }
    Flickable {
        x: -Theme.margin
        y: 104
        width: parent.width + 2 * Theme.margin
        height: parent.height - y + 16
        contentHeight: ads.elements.length * page.pitch + 24
        boundsBehavior: Flickable.StopAtBounds
        interactive: contentHeight > height
        clip: interactive

        Item {
            id: ladder

            readonly property int count: ads.elements.length

            x: Theme.margin
            width: page.width
            height: parent.height

            // The way, behind its stations
            Surface {
                visible: ladder.count > 1
                anchors { right: parent.right; rightMargin: 36 }
                y: 118
                width: 20
                height: page.pitch * (ladder.count - 1)
                radius: 10
                color: Theme.night950
                border: 3
                borderColor: Theme.wellBorder
                Surface {
                    x: 4
                    y: 4
                    width: 12
                    height: Math.min(parent.height - 8, page.pitch * ads.watched)
                    radius: 6
                    color: Theme.pistachio
                }
            }
            Repeater {
                model: ads.elements
                delegate: VideoRung {
                    width: ladder.width
                    y: 12 + index * page.pitch
                    isBusy: ads.isClaiming
                    onWatch: ads.VideoAdsElementButtonClick(index)
                }
            }
        }
    }
}

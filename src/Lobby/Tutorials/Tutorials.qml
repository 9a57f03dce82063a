import QtQuick
import Velk.App
import Velk.Host
import Velk.Tutorials

//! The layer of the guided tutorials: dark over the screen, then what is lit up, the storyteller and their words.
SceneObject {
    id: layer

    objectName: "Tutorials"
    z: -1 // above all scenes, and below the popups that lie there too
    anchors.fill: parent

    TutorialManager {
        id: manager
        view: TutorialView {
            tutorialCanvas: canvas
            darkOverlayGroup: dark
            highlightParent: highlights
            lockScreen: lock
            dialogBox: box
            characterNameText: who
            dialogText: words
            nextButton: next
            characterImage: storyteller
            outline: Component { HighlightFrame {} }
            dialogBoxPositions: [low, high, top]
            characterImagePositions: [lowLeft, lowRight, peekLeft, peekRight, highLeft, highRight]
        }
    }

    ScreenCanvas {
        Item {
            id: canvas
            anchors.fill: parent

            //! Where the storyteller stands behind a box; peeking, only the head is seen.
            component Stand: Item {
                required property Item behind
                property bool isRight: false
                property real seen: 815
                x: isRight ? canvas.width - storyteller.width - 20 : 20
                y: behind.y - seen
            }

            Item { id: low; x: Theme.margin; y: canvas.height - box.height - 56 }
            Item { id: high; x: Theme.margin; y: Math.min(830, canvas.height * 0.43) }
            Item { id: top; x: Theme.margin; y: 200 }
            Stand { id: lowLeft; behind: low }
            Stand { id: lowRight; behind: low; isRight: true }
            Stand { id: peekLeft; behind: low; seen: 520 }
            Stand { id: peekRight; behind: low; seen: 520; isRight: true }
            Stand { id: highLeft; behind: high }
            Stand { id: highRight; behind: high; isRight: true }

            Rectangle {
                id: dark
                anchors.fill: parent
                color: Theme.scrim
                TouchBlocker { anchors.fill: parent }
            }
            Item { id: highlights; anchors.fill: parent }
            PressArea {
                id: lock
                objectName: "lockScreen"
                anchors.fill: parent
                onPressed: manager.press()
            }
            Picture {
                id: storyteller
                width: 720
                height: 855
                mirror: x > 180
            }
            IvoryCard {
                id: box
                objectName: "tutorialBox"
                width: canvas.width - 2 * Theme.margin
                height: 500
                radius: Theme.dialogRadius
                edge: 14
                elevation: 3
                patterned: true

                Surface {
                    visible: storyteller.visible
                    anchors { right: parent.right; rightMargin: 48 }
                    y: -52
                    width: who.implicitWidth + 96
                    height: 104
                    radius: 44
                    topColor: Theme.ownTop
                    color: Theme.own
                    edge: 9
                    edgeColor: Theme.ownEdge
                    elevation: 1
                    Heading { id: who; anchors { centerIn: parent; verticalCenterOffset: -5 } size: 46; color: "white" }
                }
                RevealText {
                    id: words
                    x: 56
                    y: 74
                    width: parent.width - 112
                    height: 220
                    font: Theme.bodyFont(46)
                    textColor: Theme.ink
                    horizontalAlignment: TextEdit.AlignRight
                }
                Button {
                    id: next
                    objectName: "tutorialNext"
                    x: 48
                    anchors { bottom: parent.bottom; bottomMargin: 50 }
                    width: 360
                    height: 136
                    style: Theme.Green
                    icon: manager.isLastStep ? "ui/check" : "ui/forward"
                    text: manager.isLastStep ? "فهمیدم" : "بعدی"
                    onClicked: manager.press()
                }
                Label {
                    objectName: "tutorialSkip"
                    visible: !manager.isLastStep
                    anchors { right: parent.right; rightMargin: 64; verticalCenter: next.verticalCenter }
                    text: "رد کردن"
                    color: Theme.inkSoft
                    Touch { onClicked: manager.SkipTutorial() }
                }
            }
        }
    }
}

import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Small parts that no page of the app has, each at work.
SceneObject {
    id: page

    readonly property real half: (all.width - all.spacing) / 2

    component Caption: Label { width: parent.width; size: Theme.captionSize; color: Theme.lilac; horizontalAlignment: Text.AlignLeft }
    component Place: Column { width: page.half; spacing: 8 }

    GalleryDevice { id: device }
    FontReplaceRtlText { id: labelFaces; candidateFont: "Noto Kufi Arabic" }
    FontReplaceLegacyText { id: textFaces; candidateFont: "Noto Kufi Arabic" }

    Flow {
        id: all
        anchors { fill: parent; leftMargin: Theme.margin; rightMargin: Theme.margin }
        spacing: 24

        Place {
            Caption { text: "A mask over a plate and a text" }
            SceneObject {
                width: parent.width
                height: 280
                AlphaMask { graphic: seal; showMaskGraphic: false; reverse: reversed.checked }
                Picture { id: seal; anchors.centerIn: parent; width: 280; height: 280; source: "parts/star-seal" }
                Surface { anchors.fill: parent; radius: Theme.rowRadius; color: Theme.turquoise }
                Label {
                    anchors.fill: parent
                    text: "تخته نرد و حکم و شلم و منچ و دوز و مار و پله و اونو و مافیا و اسپید و بی‌دل"
                    bold: true
                    wrapMode: Text.Wrap
                    horizontalAlignment: Text.AlignHCenter
                }
            }
            Switch { id: reversed; objectName: "reverseMask" }
        }
        Place {
            Caption { text: "A drifting pattern" }
            MovingPattern { objectName: "pattern"; width: parent.width; height: 280; uvRect: Qt.rect(0, 0, 3, 2) }
        }
        Place {
            Caption { text: "A list that a slider moves" }
            SceneObject {
                width: parent.width
                height: 200
                ScrollViewSlider { scrollView: lines; slider: place }
                Glass { anchors.fill: parent }
                ListView {
                    id: lines
                    anchors { fill: parent; margins: 12 }
                    clip: true
                    interactive: false
                    model: 20
                    delegate: Label {
                        required property int index
                        width: lines.width - 16
                        text: "Line " + (index + 1)
                        color: Theme.ivory
                    }
                }
            }
            ValueSlider { id: place; objectName: "listPlace"; width: parent.width; value: 1 }
        }
        Place {
            Caption { text: "A canvas that is put in front" }
            SceneObject {
                width: parent.width
                height: 280
                SetCanvasCamera { sortingOrder: 2 }
                ScreenCanvas {
                    id: canvas
                    IvoryCard {
                        width: 340
                        height: 180
                        Label { anchors.centerIn: parent; text: "Order " + canvas.order }
                    }
                }
                Surface { x: 140; y: 100; z: 1; width: 340; height: 180; radius: Theme.cardRadius; color: Theme.violet }
            }
        }
        Place {
            Caption { text: input.changeing ? "It was submitted" : "Submit a message" }
            PersianInputFildControll {
                id: input
                objectName: "message"
                width: parent.width
                placeholder: "پیام"
                onAccepted: dialog.ShowDialoge(text)
            }
        }
        Place {
            Caption { text: "The message comes up here" }
            Item {
                width: parent.width
                height: 112
                SceneObject {
                    active: false
                    anchors.fill: parent
                    Dialoge { id: dialog }
                    AnimationPlayer {
                        AnimationState { name: "Idle" }
                        AnimationState {
                            name: "Coming"
                            when: "ShowDialog"
                            TweenStep { target: bubble; property: "scale"; from: 0; to: 1; duration: 0.3; easing.type: Easing.OutBack }
                        }
                    }
                    IvoryCard {
                        id: bubble
                        anchors.fill: parent
                        scale: 0
                        Label { objectName: "shownMessage"; anchors { fill: parent; margins: 24 } text: dialog.message }
                    }
                }
            }
        }
        Place {
            Caption { text: "Another typeface for all labels" }
            Button { objectName: "replaceLabels"; width: parent.width; height: 112; text: "Labels"; onClicked: labelFaces.RunAction() }
        }
        Place {
            Text { objectName: "plainText"; text: "And for all plain texts"; font: Theme.bodyFont(Theme.captionSize); color: Theme.lilac }
            Button { objectName: "replaceTexts"; width: parent.width; height: 112; text: "Texts"; onClicked: textFaces.QuickAction() }
        }
        Place {
            id: camera

            property bool granted: device.mayUseCamera()

            Caption { text: camera.granted ? "The camera may be used" : "The camera may not be used" }
            Button {
                objectName: "askForCamera"
                width: parent.width
                height: 112
                text: "Ask, and look"
                style: Theme.Blue
                onClicked: {
                    device.askForCamera();
                    camera.granted = device.mayUseCamera();
                }
            }
        }
        Place {
            Caption { text: "The app's languages" }
            DropDownField {
                id: languages
                width: parent.width
                Component.onCompleted: {
                    device.listLanguages(languages);
                    currentIndexChanged.connect(() => device.chooseLanguage(currentIndex));
                }
            }
        }
    }
}

import QtQuick
import Velk.App
import Velk.Profile

//! The first name and picture of a new player.
GatePage {
    id: page

    required property UserProfileFirstUpdatePanel panel
    readonly property int shown: panel.chosen

    title: "تو کی هستی؟"
    corner: "ui/close"
    pictureHeight: 500
    gap: 60
    onLeaving: panel.CloseButtonClick()
    picture: Item {
        Picture { anchors.centerIn: parent; width: 760; height: 760; source: "parts/glow-saffron" }
        Avatar {
            id: large
            anchors.centerIn: parent
            width: 430
            user: page.panel.preview
            NumberAnimation { id: growth; target: large; property: "scale"; from: 0.35; to: 1; duration: 300; easing.type: Easing.OutBack }
            Connections {
                target: page
                function onShownChanged() { growth.restart(); }
            }
        }
    }

    MouseArea { z: -1; width: page.width; height: 1 }
    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        layoutDirection: Qt.RightToLeft
        spacing: 18
        Repeater {
            model: page.panel.faces
            delegate: Item {
                id: face
                required property var modelData
                required property int index
                readonly property bool chosen: index === page.panel.chosen
                objectName: "face" + index
                width: 148
                height: 148
                Avatar {
                    anchors.centerIn: parent
                    width: face.chosen ? 148 : 132
                    user: face.modelData
                    ringColor: face.chosen ? Theme.turquoise : Theme.ivoryShade
                }
                Surface {
                    visible: face.chosen
                    width: 56
                    height: 56
                    radius: 28
                    anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: -22 }
                    color: Theme.turquoise
                    border: 5
                    borderColor: Theme.ivory
                    Picture { anchors.centerIn: parent; width: 32; height: 32; source: "ui/check"; tint: "white" }
                }
                Touch { onClicked: page.panel.AvatarButtonSelect(face.index) }
            }
        }
    }
    Item { width: 1; height: 1 }
    InputField {
        objectName: "firstName"
        width: parent.width
        text: page.panel.name
        placeholder: "نام"
        input.horizontalAlignment: TextInput.AlignHCenter
        input.font: Theme.bodyFont(Theme.sectionSize, true)
        input.maximumLength: TextLength.Name
        input.onTextEdited: page.panel.name = text
    }
    Button {
        objectName: "firstDone"
        width: parent.width
        height: 164
        text: "بزن بریم"
        icon: "ui/check"
        style: Theme.Green
        enabled: !page.panel.busy
        onClicked: page.panel.SetButtonClick()
    }
    Label {
        objectName: "haveAccount"
        anchors.horizontalCenter: parent.horizontalCenter
        text: "از قبل حساب داری؟ وارد شو"
        color: Theme.turquoiseLight
        Touch { enabled: !page.panel.busy; onClicked: page.panel.SignInButtonClick() }
    }
}

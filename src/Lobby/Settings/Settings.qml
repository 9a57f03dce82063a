import QtQuick
import Velk.App
import Velk.Settings

//! The settings' first page: four large ways on.
Item {
    id: page

    required property PanelSettingApplication panel

    //! A door to one of the pages, which gives way to the finger.
    component Way: Surface {
        id: way

        required property string text
        required property string picture
        required property color tone

        signal clicked

        width: (page.width - 2 * Theme.margin - Theme.gutter) / 2
        height: Math.max(500, (version.y - ways.y - Theme.gutter - 56) / 2)
        radius: Theme.dialogRadius
        topColor: Qt.lighter(tone, 1.18)
        color: tone
        edge: 18
        edgeColor: Qt.darker(tone, 1.6)
        elevation: 2
        pattern: "#14FFFFFF"
        scale: touch.pressed ? 0.97 : 1
        Behavior on scale { NumberAnimation { duration: Theme.pressTime } }

        Touch { id: touch; onClicked: way.clicked() }
        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            width: Math.min(parent.width - 56, (way.height - 200) * 1.055)
            height: width / 1.055
            y: (name.y - height) / 2 + 8
            source: way.picture
        }
        IvoryCard {
            id: name
            x: 28
            y: parent.height - height - 44
            width: parent.width - 56
            height: 112
            radius: Theme.inputRadius
            edge: 10
            elevation: 1

            Heading {
                anchors { fill: parent; leftMargin: 16; rightMargin: 16; bottomMargin: 10 }
                text: way.text
                size: 42
                fontSizeMode: Text.HorizontalFit
                minimumPixelSize: Theme.smallestSize
                horizontalAlignment: Text.AlignHCenter
            }
        }
    }

    Ground { anchors.fill: parent }
    Header {
        title: Words.menu.settings
        onBack: page.panel.BackButtonClick()
    }
    Grid {
        id: ways
        x: Theme.margin
        y: 176
        columns: 2
        spacing: Theme.gutter
        layoutDirection: Qt.RightToLeft

        Way { objectName: "sound"; text: Words.menu.soundAndMusic; picture: "settings/sound"; tone: "#6E45D6"; onClicked: page.panel.ShowPanelSound() }
        Way { objectName: "language"; text: Words.menu.language; picture: "settings/language"; tone: "#D98413"; onClicked: page.panel.ShowPanelLanguage() }
        Way { objectName: "help"; text: Words.menu.help; picture: "settings/help"; tone: "#1A8F8C"; onClicked: page.panel.ShowPanelHelp() }
        Way { objectName: "privacy"; text: Words.menu.privacy; picture: "settings/privacy"; tone: "#2F73CF"; onClicked: page.panel.ShowPrivacyAndSecurity() }
    }
    NumberLabel {
        id: version
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 40 }
        value: page.panel.version
        bold: false
        size: Theme.captionSize
        color: Theme.lilac
    }
}

import QtQuick
import Velk.App
import Velk.Settings

//! The languages of the app; a touch switches at once.
Item {
    id: page

    required property PanelLanguageSetting panel

    component Tongue: Surface {
        id: tongue

        required property string modelData
        required property int index
        readonly property bool chosen: index === page.panel.selectedLocale

        objectName: "locale" + index
        width: (page.width - 2 * Theme.margin - Theme.gutter) / 2
        height: 540
        radius: Theme.dialogRadius
        topColor: chosen ? Theme.ownTop : Theme.ivoryTop
        color: chosen ? Theme.own : Theme.ivoryLow
        edge: 18
        edgeColor: chosen ? Theme.ownEdge : Theme.ivoryEdge
        border: chosen ? 8 : 0
        borderColor: Theme.saffronLight
        elevation: 2
        scale: touch.pressed ? 0.97 : 1
        Behavior on scale { NumberAnimation { duration: Theme.pressTime } }

        Touch { id: touch; onClicked: page.panel.LocaleSelected(tongue.index) }
        Surface {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 74
            width: 232
            height: 232
            radius: 116
            color: tongue.chosen ? "#33FFFFFF" : "#E9DFFF"

            Heading { anchors.centerIn: parent; text: tongue.modelData.charAt(0); size: 124; color: tongue.chosen ? "white" : Theme.violetDeep }
        }
        Heading {
            width: parent.width
            y: 366
            text: tongue.modelData
            size: Theme.titleSize
            color: tongue.chosen ? "white" : Theme.ink
            horizontalAlignment: Text.AlignHCenter
        }
        Surface {
            visible: tongue.chosen
            x: 34
            y: 34
            width: 84
            height: 84
            radius: 42
            color: Theme.pistachio
            border: 6
            borderColor: "white"

            Picture { anchors.centerIn: parent; width: 50; height: 50; source: "ui/check"; tint: "white" }
        }
    }

    Ground { anchors.fill: parent }
    Picture { anchors.centerIn: art; width: 1000; height: 1000; source: "parts/glow-turquoise"; opacity: 0.7 }
    Header {
        title: Words.menu.language
        onBack: page.panel.BackButtonClick()
    }
    Picture {
        id: art
        anchors.horizontalCenter: parent.horizontalCenter
        y: 200 + (tongues.y - 200 - height) / 2
        width: 680
        height: 644
        source: "settings/language"
    }
    Grid {
        id: tongues
        x: Theme.margin
        y: Math.max(900, (parent.height - height) / 2 + 290)
        columns: 2
        layoutDirection: Qt.RightToLeft
        spacing: Theme.gutter

        Repeater {
            model: page.panel.locales
            delegate: Tongue {}
        }
    }
}

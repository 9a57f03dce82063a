import QtQuick
import Velk.App

//! The body of a question or notice: art above its edge, title, message and up to three buttons.
IvoryCard {
    id: dialog

    property string title
    property string message
    //! A picture that overhangs the top, for instance `currency/coin`; empty for none. Scenes of `parts/` are large, and
    //! the signs of `ui/` stand on a medallion.
    property string art
    readonly property bool isScene: art.startsWith("parts/")
    readonly property bool isSign: art.startsWith("ui/")
    readonly property real artEnd: !art ? 56 : isScene ? 212 : 144
    //! Entries with `text`, `style` and, if wanted, `icon` and `enabled`; the first is at the right. Three are stacked,
    //! and so are those below a scene.
    property var buttons: []
    //! A message too long for the screen scrolls, so that the buttons stay in reach.
    property real maximumHeight: parent ? parent.height - 2 * Theme.margin : Infinity
    //! More content, between message and buttons.
    default property alias content: extra.data

    signal chosen(int index)

    implicitWidth: parent ? Math.min(900, parent.width - 2 * Theme.margin) : 900
    implicitHeight: column.height + artEnd + 60
    radius: Theme.dialogRadius
    edge: 14
    elevation: 3
    patterned: true

    Loader {
        active: dialog.art
        z: -1 // the card covers its lower half
        anchors.horizontalCenter: parent.horizontalCenter
        y: (dialog.isScene ? -66 : 8) - height / 2
        sourceComponent: Picture {
            width: dialog.isScene ? 1000 : 360
            height: width
            source: dialog.isScene ? "parts/glow-turquoise" : "parts/glow-saffron"
        }
    }
    // What lies below must not be touched through the dialog
    MouseArea { anchors.fill: parent }
    Loader {
        active: dialog.art
        anchors.horizontalCenter: parent.horizontalCenter
        y: dialog.isScene ? -330 : dialog.isSign ? -156 : -112
        sourceComponent: Picture {
            width: dialog.isScene ? 600 : dialog.isSign ? 300 : 240
            height: dialog.isScene ? 527 : width
            source: dialog.isSign ? "parts/medallion" : dialog.art
            Picture {
                visible: dialog.isSign
                anchors.centerIn: parent
                width: 84
                height: 84
                source: dialog.isSign ? dialog.art : ""
                tint: "white"
            }
        }
    }
    Column {
        id: column
        x: 56
        y: dialog.artEnd
        width: parent.width - 112
        spacing: 6

        Heading {
            id: heading
            visible: text
            width: parent.width
            text: dialog.title
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
        }
        Flickable {
            readonly property real taken: dialog.artEnd + 60 + 3 * column.spacing
                + (heading.visible ? heading.height : 0) + (extra.visible ? extra.height : 0) + (footer.visible ? footer.height : 0)

            visible: dialog.message
            width: parent.width
            height: Math.min(words.height, Math.max(200, dialog.maximumHeight - taken))
            contentHeight: words.height
            interactive: height < contentHeight
            clip: interactive
            boundsBehavior: Flickable.StopAtBounds
            NumberLabel {
                id: words
                width: parent.width
                value: dialog.message
                bold: false
                size: 38
                color: Theme.inkSoft
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
            }
        }
        Column {
            id: extra
            visible: children.length > 0
            width: parent.width
            spacing: 24
        }
        Item {
            id: footer
            width: parent.width
            height: row.height + 32
            visible: dialog.buttons.length > 0
            Grid {
                id: row
                y: 32
                layoutDirection: Qt.RightToLeft
                columns: dialog.isScene || dialog.buttons.length > 2 ? 1 : Math.max(1, dialog.buttons.length)
                spacing: Theme.gutter
                Repeater {
                    model: dialog.buttons
                    delegate: Button {
                        objectName: modelData.text
                        required property var modelData
                        required property int index
                        width: (column.width - (row.columns - 1) * row.spacing) / row.columns
                        height: dialog.isScene && row.columns === 1 ? 164 : 136
                        text: modelData.text
                        icon: modelData.icon ?? ""
                        style: modelData.style ?? Theme.Purple
                        enabled: modelData.enabled ?? true
                        onClicked: dialog.chosen(index)
                    }
                }
            }
        }
    }
}

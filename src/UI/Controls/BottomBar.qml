import QtQuick
import Velk.App

//! The tabs of the main pages; the first is at the right.
Surface {
    id: bar

    //! Entries with `icon` and `text`.
    required property var tabs
    //! What is new in each of them; apart, since the tabs are made anew whenever they change.
    property list<int> counts
    property int currentIndex: 0

    signal selected(int index)

    implicitHeight: 188
    // The lower corners lie below the screen
    height: implicitHeight + radius
    anchors { left: parent ? parent.left : undefined; right: parent ? parent.right : undefined; bottom: parent ? parent.bottom : undefined; bottomMargin: -radius }
    radius: Theme.cardRadius
    topColor: "#2F2A6B"
    color: "#1B1840"
    lip: 5
    edgeColor: Theme.night500
    elevation: 3

    Repeater {
        model: bar.tabs
        delegate: Item {
            id: cell

            required property var modelData
            required property int index
            readonly property bool isCurrent: index === bar.currentIndex
            readonly property real step: (bar.width - 60) / bar.tabs.length

            x: bar.width - 30 - (index + 1) * step
            width: step
            height: bar.implicitHeight

            Touch { onClicked: bar.selected(cell.index) }
            Loader {
                active: cell.isCurrent
                anchors.horizontalCenter: parent.horizontalCenter
                y: -34
                sourceComponent: Block {
                    id: block
                    objectName: "raisedTab"
                    width: Math.min(180, cell.step - 8)
                    height: 168
                    style: Theme.Turquoise
                    elevation: 2
                    Picture {
                        id: symbol
                        width: 84
                        height: 84
                        x: (parent.width - width) / 2
                        y: 20
                        source: cell.modelData.icon
                        tint: "white"
                        NumberAnimation on scale { from: 0.8; to: 1; duration: Theme.tabTime; easing.type: Easing.OutBack }
                    }
                    BlockLabel {
                        anchors.horizontalCenter: parent.horizontalCenter
                        y: 100
                        text: cell.modelData.text
                        block: block
                        size: 30
                        maximumWidth: block.width - 16
                    }
                }
            }
            Picture {
                visible: !cell.isCurrent
                width: 66
                height: 66
                x: (parent.width - width) / 2
                y: 29
                source: cell.modelData.icon
                tint: Theme.lilac
            }
            Heading {
                visible: !cell.isCurrent
                width: parent.width
                y: 127 - height / 2
                text: cell.modelData.text
                size: Theme.captionSize
                color: Theme.lilac
                horizontalAlignment: Text.AlignHCenter
            }
            Loader {
                id: news
                readonly property int count: bar.counts[cell.index] ?? 0
                active: !cell.isCurrent && count > 0
                x: parent.width / 2 + 8
                y: 14
                sourceComponent: Badge { count: news.count }
            }
        }
    }
}

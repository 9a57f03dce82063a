import QtQuick
import Velk.App

//! Both players, and their points between them.
Item {
    id: pair

    required property BackgamonPlayer white
    required property BackgamonPlayer black
    property int whiteScore: white.score
    property int blackScore: black.score

    implicitHeight: 290

    Row {
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 40
        Repeater {
            model: [pair.black, null, pair.white]
            Item {
                id: cell
                required property BackgamonPlayer modelData
                width: modelData ? 260 : 240
                height: pair.height
                Avatar {
                    visible: cell.modelData
                    width: 190
                    anchors.horizontalCenter: parent.horizontalCenter
                    source: cell.modelData?.avatar ?? ""
                }
                Label {
                    visible: cell.modelData
                    y: 210
                    width: parent.width
                    text: cell.modelData?.name ?? ""
                    bold: true
                    horizontalAlignment: Text.AlignHCenter
                }
                NumberLabel {
                    visible: !cell.modelData
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 30
                    // Digits run left to right: the player at the left comes first
                    value: pair.blackScore + " : " + pair.whiteScore
                    size: Theme.displaySize
                }
            }
        }
    }
}

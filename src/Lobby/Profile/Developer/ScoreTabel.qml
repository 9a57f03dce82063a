import QtQuick
import Velk.App

//! What a user has, side by side.
Row {
    id: table

    property string txtCoin
    property string txtGem
    property string txtLevel
    property string txtAge
    property color color: Theme.ivory

    layoutDirection: Qt.RightToLeft
    spacing: 40
    Repeater {
        model: [["currency/coin", table.txtCoin], ["currency/gem", table.txtGem], ["currency/star", table.txtLevel], ["ui/timer", table.txtAge]]
        delegate: Row {
            required property var modelData
            layoutDirection: Qt.RightToLeft
            spacing: 10
            Picture { width: 48; height: 48; source: parent.modelData[0]; anchors.verticalCenter: parent.verticalCenter }
            NumberLabel { value: parent.modelData[1]; color: table.color; anchors.verticalCenter: parent.verticalCenter }
        }
    }
}

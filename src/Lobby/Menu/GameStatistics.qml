import QtQuick
import Velk.App

//! The user's numbers in a game: three cards over two rows.
Column {
    id: statistics

    //! As PanelGameInfo gives them.
    required property var values

    spacing: 18

    component Card: Surface {
        color: Theme.cardWhite
        radius: 34
        edge: 9
        edgeColor: Theme.ivoryEdge
        elevation: 1
    }

    Row {
        width: parent.width
        layoutDirection: Qt.RightToLeft
        spacing: 20
        Repeater {
            model: [
                { key: "wins", text: "برد", icon: "ui/trophy", color: Theme.saffronDeep },
                { key: "played", text: "بازی", icon: "ui/refresh", color: Theme.turquoiseDeep },
                { key: "level", text: "سطح", icon: "ui/crown", color: Theme.violetDeep }
            ]
            delegate: Card {
                id: card
                required property var modelData
                width: (statistics.width - 40) / 3
                height: 174
                Picture {
                    id: icon
                    width: 60
                    height: 60
                    anchors { right: parent.right; rightMargin: 28 }
                    y: 24
                    source: card.modelData.icon
                    tint: card.modelData.color
                }
                NumberLabel {
                    anchors { right: icon.left; left: parent.left; rightMargin: 20; leftMargin: 16; verticalCenter: icon.verticalCenter }
                    value: statistics.values[card.modelData.key] ?? ""
                    size: 50
                }
                Label {
                    anchors { right: parent.right; rightMargin: 28; bottom: parent.bottom; bottomMargin: 16 }
                    text: card.modelData.text
                    size: Theme.secondarySize
                    color: Theme.inkSoft
                }
            }
        }
    }
    Row {
        width: parent.width
        layoutDirection: Qt.RightToLeft
        spacing: 20
        Repeater {
            model: [{ key: "score", text: "امتیاز ماهانه" }, { key: "rank", text: "رتبه‌ی ماهانه" }]
            delegate: Card {
                id: row
                required property var modelData
                width: (statistics.width - 20) / 2
                height: 116
                Label {
                    anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
                    text: row.modelData.text
                    size: Theme.secondarySize
                    color: Theme.inkSoft
                }
                NumberLabel {
                    anchors { left: parent.left; leftMargin: 28; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
                    value: statistics.values[row.modelData.key] ?? ""
                    size: Theme.sectionSize
                }
            }
        }
    }
}

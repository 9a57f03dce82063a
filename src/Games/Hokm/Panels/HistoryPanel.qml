import QtQuick
import Velk.App
import Velk.Hokm
import Velk.Host
import Velk.Kit

//! The tricks of the round so far: one row a trick, the user's cards at the right. Its component is written into it.
SceneObject {
    id: panel

    required property HokmeManager table
    required property HokmeMenu menu

    objectName: "HistoryPanel"
    active: false
    anchors.fill: parent

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
    }
    MouseArea {
        anchors.fill: parent
        onClicked: panel.menu.HistoryPanelActivity(false)
    }
    Surface {
        id: sheet
        anchors.horizontalCenter: parent.horizontalCenter
        y: 300
        width: 1080
        height: parent.height - y + 100
        radius: Theme.dialogRadius
        topColor: Theme.night700
        color: Theme.night800
        lip: 5
        edgeColor: Theme.night500
        elevation: 3

        MouseArea { anchors.fill: parent }
        TableButton {
            objectName: "closeHistory"
            x: 36
            y: -36
            icon: "ui/close"
            style: Theme.Red
            description: "بستن"
            onClicked: panel.menu.HistoryPanelActivity(false)
        }
        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 36
            text: "دست‌های این دور"
            color: Theme.ivory
        }
        Repeater {
            model: panel.table.seatCount
            Avatar {
                required property int index
                x: 806 - index * 212 - 50
                y: 146
                width: 100
                user: panel.table.userOn(panel.table.seatAt(index))
                ringColor: index % 2 ? Theme.pomegranate : Theme.turquoise
            }
        }
        Label {
            visible: panel.menu.tricks.length === 0
            anchors.horizontalCenter: parent.horizontalCenter
            y: 420
            text: "هنوز دستی بازی نشده است"
            color: Theme.lilac
        }
        ListView {
            x: 24
            y: 264
            width: 1032
            height: sheet.height - y - 100
            clip: true
            spacing: 16
            topMargin: 8
            model: panel.menu.tricks
            boundsBehavior: Flickable.StopAtBounds
            delegate: Surface {
                id: row
                required property var modelData
                required property int index
                width: 1032
                height: 206
                radius: Theme.inputRadius
                color: Theme.glass
                border: 3
                borderColor: Theme.glassBorder
                NumberLabel {
                    x: 932
                    width: 76
                    anchors.verticalCenter: parent.verticalCenter
                    value: row.index + 1
                    size: Theme.titleSize
                    color: Theme.lilac
                    horizontalAlignment: Text.AlignHCenter
                }
                Repeater {
                    model: row.modelData.cards
                    Item {
                        id: place
                        required property string modelData
                        required property int index
                        x: 782 - index * 212 - 62
                        y: 16
                        width: 124
                        height: 174
                        Surface {
                            visible: place.index === row.modelData.winner
                            anchors { fill: parent; margins: -9 }
                            radius: 22
                            color: Theme.saffron
                        }
                        Picture {
                            anchors.fill: parent
                            source: place.modelData
                        }
                        Surface {
                            visible: place.index === row.modelData.starter
                            x: 94
                            y: -12
                            width: 56
                            height: 56
                            radius: 28
                            color: Theme.night900
                            border: 4
                            borderColor: "white"
                            Picture {
                                anchors.centerIn: parent
                                width: 32
                                height: 32
                                source: "ui/play"
                                mirror: true
                                tint: "white"
                            }
                        }
                    }
                }
            }
        }
    }
}

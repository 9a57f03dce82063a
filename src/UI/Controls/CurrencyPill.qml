import QtQuick
import Velk.App

//! An amount of a currency. What leads to more of it has the plus, and a Touch of its own.
Surface {
    id: pill

    //! A number, or a short form such as "12.4K".
    required property var amount
    //! `currency/coin`, `currency/gem` or `currency/ticket`.
    required property string icon
    property bool canAdd: true

    implicitWidth: Math.max(172, amountLabel.implicitWidth + (canAdd ? 150 : 110))
    implicitHeight: 72
    radius: height / 2
    color: Theme.well
    border: 3
    borderColor: Theme.wellBorder

    Picture {
        width: 84
        height: 84
        anchors { right: parent.right; rightMargin: -14; verticalCenter: parent.verticalCenter }
        source: pill.icon
    }
    Loader {
        id: plus
        active: pill.canAdd
        anchors { left: parent.left; leftMargin: 8; verticalCenter: parent.verticalCenter }
        sourceComponent: Surface {
            width: 52
            height: 52
            radius: 16
            color: Theme.pistachio
            edge: 5
            edgeColor: Theme.pistachioDeep
            Picture {
                width: 40
                height: 40
                anchors { centerIn: parent; verticalCenterOffset: -2 }
                source: "ui/plus"
                tint: "white"
            }
        }
    }
    NumberLabel {
        id: amountLabel
        x: ((pill.canAdd ? 60 : 0) + pill.width - 70 - width) / 2
        anchors.verticalCenter: parent.verticalCenter
        value: pill.amount
        color: Theme.ivory
    }
}

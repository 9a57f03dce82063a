import QtQuick
import Velk.App

//! A text button, with an icon at its right and a price below if wanted.
//! Heights: 164 for the one hero, 128 to 140 as a rule, 108 in rows.
Block {
    id: button

    property string text
    //! A picture such as `ui/check`.
    property string icon
    property int size: height >= 160 ? Theme.heroSize : height >= 128 ? Theme.buttonSize : height >= 112 ? Theme.buttonSizeMedium : Theme.buttonSizeSmall
    //! Second line, for instance "1,000", with `priceIcon` before it.
    property string price
    property string priceIcon: "currency/coin"
    //! A second tap on its spot, right after the first, does nothing.
    property bool tapsOnce: false
    readonly property bool pressed: touch.pressed

    signal clicked

    implicitWidth: label.naturalWidth + words.iconSpace + 2 * 48
    implicitHeight: 136
    press: touch.pressed ? 1 : 0
    Behavior on press {
        NumberAnimation {
            duration: touch.pressed ? Theme.pressTime : Theme.releaseTime
            easing.type: touch.pressed ? Easing.OutQuad : Easing.OutBack
        }
    }

    Touch {
        id: touch
        onClicked: {
            if (button.tapsOnce) SecondTap.ignoreOn(touch);
            button.clicked();
        }
    }
    DisabledButtonClick {}
    Item {
        id: words

        readonly property real iconSpace: button.icon ? button.size * 1.25 + (button.text ? 22 : 0) : 0

        width: label.implicitWidth + iconSpace
        height: label.implicitHeight
        x: (button.width - width) / 2
        y: button.faceCenter - height / 2 - (button.price ? 26 : 0)

        BlockLabel {
            id: label
            text: button.text
            block: button
            size: button.size
            maximumWidth: button.width - words.iconSpace - (button.width > 300 ? 64 : 32)
            anchors.verticalCenter: parent.verticalCenter
        }
        Loader {
            active: button.icon
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            sourceComponent: Picture {
                width: button.size * 1.25
                height: width
                source: button.icon
                tint: button.textColor
            }
        }
    }
    Loader {
        active: button.price
        anchors.horizontalCenter: parent.horizontalCenter
        y: words.y + words.height - 4
        sourceComponent: Row {
            layoutDirection: Qt.RightToLeft
            spacing: 10
            Picture {
                width: 38
                height: 38
                source: button.priceIcon
                anchors.verticalCenter: parent.verticalCenter
            }
            NumberLabel {
                value: button.price
                size: Theme.secondarySize
                color: button.textColor
                anchors.verticalCenter: parent.verticalCenter
            }
        }
    }
}

import QtQuick
import Velk.App

//! A sheet with a hero button.
Sheet {
    id: sheet
    icon: "games/backgammon"
    bodyHeight: 1360
    onClosed: open = false

    Heading { anchors { right: parent.right; rightMargin: 60 } y: 280; text: "تخته نرد"; size: 60 }
    Row {
        anchors { right: parent.right; rightMargin: 60 }
        y: 400
        spacing: 16
        layoutDirection: Qt.RightToLeft
        Chip { icon: "ui/friends"; text: "دو نفره"; onIvory: true }
        Chip { icon: "ui/timer"; text: "نوبت 30 ثانیه"; onIvory: true }
    }
    Button {
        x: 40
        y: 720
        width: parent.width - 80
        height: 180
        text: "بازی آنلاین"
        price: "ورودی 1,000"
        style: Theme.Green
    }
    Button { x: 40; y: 930; width: parent.width - 80; height: 140; text: "بازی با ربات"; icon: "ui/bot"; style: Theme.Blue }
}

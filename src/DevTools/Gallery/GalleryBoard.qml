import QtQuick
import Velk.App

//! Buttons, pills, portraits and inputs.
Item {
    id: board

    readonly property real seat: Math.min(132, (board.width - 400) / 5)
    readonly property real column: (width - 2 * Theme.margin - 48) / 3

    Grid {
        x: Theme.margin
        y: 40
        columns: 3
        layoutDirection: Qt.RightToLeft
        columnSpacing: 24
        rowSpacing: 22
        Repeater {
            model: [Theme.Purple, Theme.Green, Theme.Red, Theme.Blue, Theme.Yellow, Theme.Orange, Theme.Turquoise, Theme.Disabled]
            delegate: Button {
                required property int modelData
                width: board.column
                height: 128
                size: Theme.buttonSizeMedium
                text: "شروع بازی"
                style: modelData
                enabled: modelData !== Theme.Disabled
            }
        }
        Button {
            width: board.column
            height: 128
            size: Theme.buttonSizeMedium
            text: "فشرده"
            press: 1
        }
    }
    Row {
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 520
        layoutDirection: Qt.RightToLeft
        spacing: 24
        IconButton { icon: "ui/back" }
        IconButton { icon: "ui/close"; style: Theme.Red }
        IconButton { icon: "ui/help"; style: Theme.Blue }
        IconButton { icon: "ui/sticker"; style: Theme.Yellow }
        IconButton { icon: "ui/chat"; count: 12 }
        Badge { count: 3; anchors.verticalCenter: parent.verticalCenter }
        Chip { icon: "ui/timer"; text: "30 ثانیه"; anchors.verticalCenter: parent.verticalCenter }
    }
    Row {
        anchors { right: parent.right; rightMargin: 38 }
        y: 656
        layoutDirection: Qt.RightToLeft
        spacing: Math.min(44, (board.width - 900) / 2)
        CurrencyPill { icon: "currency/coin"; amount: "12.4K" }
        CurrencyPill { icon: "currency/gem"; amount: 860 }
        CurrencyPill { icon: "currency/ticket"; amount: 12; canAdd: false }
    }
    Row {
        anchors { right: parent.right; rightMargin: 40 }
        y: 780
        layoutDirection: Qt.RightToLeft
        spacing: (board.width - 220 - 5 * board.seat) / 5
        Avatar { width: 84; source: "avatars/avatar-04"; ringColor: Theme.ivoryShade }
        Avatar { width: board.seat; source: "avatars/avatar-01"; level: 24 }
        Avatar { width: board.seat; source: "avatars/avatar-02"; online: true }
        Avatar { width: board.seat; source: "avatars/avatar-08"; ringColor: Theme.turquoise; turn: 0.8 }
        Avatar { width: board.seat; source: "avatars/avatar-09"; ringColor: Theme.turquoise; turn: 0.4 }
        Avatar { width: board.seat; source: "avatars/bot-5"; ringColor: Theme.pomegranate; turn: 0.15 }
    }
    InputField {
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 976
        width: (board.width - 88) / 2
        placeholder: "نام کاربری"
    }
    InputField {
        x: Theme.margin
        y: 976
        width: (board.width - 88) / 2
        text: "آرش کمانگیر"
        Component.onCompleted: input.forceActiveFocus()
    }
    InputField {
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 1112
        width: (board.width - 88) / 2
        text: "۰۹۱۲۳۴"
        error: "شماره‌ی موبایل درست نیست"
    }
    Switch { x: (board.width - 88) / 2 + Theme.margin - width; y: 1128; checked: true }
    Switch { x: (board.width - 88) / 2 + Theme.margin - 288; y: 1128 }
    ProgressBar { x: Theme.margin; y: 1300; width: parent.width - 64; value: 0.6 }
    ListRow {
        x: Theme.margin
        y: 1390
        width: parent.width - 64
        name: "پریسا رضایی"
        detail: "در حال بازی حکم"
        portrait: "avatars/avatar-07"
        online: true
        action: Button { width: 232; height: 108; text: "دعوت"; style: Theme.Green }
    }
    Glass {
        x: Theme.margin
        y: 1578
        width: parent.width - 64
        height: 110
        Label {
            anchors { fill: parent; margins: 32 }
            text: "پنل شیشه‌ای روی زمینه‌ی شب"
            size: Theme.secondarySize
            color: Theme.ivory
        }
    }
}

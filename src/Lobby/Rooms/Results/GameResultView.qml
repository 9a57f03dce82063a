pragma ComponentBehavior: Bound
import QtQuick
import Velk.App
import Velk.Rooms

//! The outcome of a game with its prizes: celebrates a win, and is quiet about a loss.
Item {
    id: view

    required property GameResultPopup popup
    readonly property bool won: popup.outcome === GameResultPopup.Won
    readonly property string title: {
        switch (popup.outcome) {
        case GameResultPopup.Won: return popup.isLottery ? "برنده‌ی لاتاری!" : "بردی!"
        case GameResultPopup.Lost: return popup.isLottery ? "این بار نشد!" : "باختی!"
        case GameResultPopup.Drawn: return "مساوی شد"
        default: return "پایان بازی"
        }
    }
    readonly property var prizes: popup.prizes

    //! How far the part that comes in between these two moments is, a little beyond 1 before it rests.
    function part(from: real, to: real): real {
        const t = Math.max(0, Math.min(1, (popup.fadeIn - from) / (to - from))) - 1;
        return t * t * (2.2 * t + 1.2) + 1;
    }

    component Prize: Surface {
        id: cell

        required property string name
        required property string picture
        required property string title
        readonly property string amount: view.prizes[name] ?? "_"
        readonly property bool isWon: amount !== "_" && amount !== ""

        height: 300
        radius: 36
        color: Theme.cardWhite
        border: 4
        borderColor: Theme.ivoryShade
        scale: view.part(0.55, 0.85)
        Component.onCompleted: view.popup.setPrizeItem(name, art)

        Picture {
            id: art
            anchors.horizontalCenter: parent.horizontalCenter
            y: 22
            width: 132
            height: 132
            source: cell.picture
            opacity: cell.isWon ? 1 : 0.35
        }
        NumberLabel {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 152
            width: parent.width - 16
            height: 80
            value: cell.isWon ? "+" + Number(cell.amount).toLocaleString(Qt.locale("en"), "f", 0) : "—"
            size: Theme.pageTitleSize
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: Theme.smallestSize
            horizontalAlignment: Text.AlignHCenter
            color: cell.isWon ? Theme.ink : Theme.inkSoft
        }
        Label {
            anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 14 }
            text: cell.title
            size: Theme.captionSize
            color: Theme.inkSoft
        }
    }
    component Standing: Surface {
        id: standing

        required property string name
        required property string picture
        required property string title
        property color ink
        property string sign
        readonly property string amount: view.prizes[name] ?? "_"
        readonly property bool isWon: amount !== "_" && amount !== ""

        height: 140
        radius: 36
        scale: view.part(0.7, 1)
        Picture {
            id: symbol
            anchors { right: parent.right; rightMargin: 28; verticalCenter: parent.verticalCenter }
            width: 66
            height: 66
            source: standing.picture
            tint: standing.ink
        }
        Label {
            anchors { right: symbol.left; rightMargin: 18; verticalCenter: parent.verticalCenter }
            text: standing.title
            size: Theme.secondarySize
        }
        NumberLabel {
            anchors { left: parent.left; leftMargin: 32; verticalCenter: parent.verticalCenter }
            value: standing.isWon ? standing.sign + standing.amount : "—"
            size: Theme.titleSize
            color: standing.isWon ? Theme.ink : Theme.inkSoft
        }
    }

    anchors.fill: parent
    opacity: 1 - Math.min(1, popup.fadeOut * 1.6)

    Rectangle {
        anchors.fill: parent
        color: Theme.scrimDeep
        opacity: Math.min(1, view.popup.fadeIn * 5)
    }
    // A tap anywhere hurries it on, and the button closes it
    MouseArea {
        anchors.fill: parent
        onClicked: if (view.popup.fadeIn < 1) view.popup.OnCloseButtonClick()
    }
    Picture {
        visible: view.won
        x: stage.x + stage.width / 2 - width / 2
        y: stage.y + 550 * stage.scale - height / 2
        width: 2600
        height: 2600
        source: "parts/rays"
        opacity: 0.8 * Math.min(1, view.popup.fadeIn * 3)
        RotationAnimation on rotation { from: 0; to: 360; duration: Theme.raysTime; loops: Animation.Infinite; running: view.won }
    }
    Picture {
        visible: view.won
        anchors.fill: parent
        source: "parts/confetti"
        crop: true
        opacity: Math.max(0, view.popup.fadeIn * 3 - 1)
        transform: Translate { y: -400 * (1 - Math.min(1, view.popup.fadeIn * 1.2)) }
    }
    Item {
        id: stage

        width: 1080
        height: 1760
        anchors.centerIn: parent
        scale: Math.min(1, parent.height / height, parent.width / width)

        Avatar {
            id: portrait
            width: 320
            anchors.horizontalCenter: parent.horizontalCenter
            y: view.won ? 310 : 250
            user: view.popup.user
            scale: view.part(0, 0.35)
        }
        Picture {
            visible: view.won
            width: 270
            height: 214
            anchors { horizontalCenter: parent.horizontalCenter; bottom: portrait.top; bottomMargin: -40 }
            source: "parts/crown"
            scale: view.part(0.3, 0.55)
        }
        Picture {
            id: ribbon
            width: 880
            height: 235
            anchors.horizontalCenter: parent.horizontalCenter
            y: 550
            source: "parts/ribbon"
            tint: view.won ? "transparent" : Theme.night600
            scale: view.part(0.15, 0.5)
            Heading {
                anchors { horizontalCenter: parent.horizontalCenter; verticalCenter: parent.verticalCenter; verticalCenterOffset: -28 }
                text: view.title
                size: Theme.displaySize
                color: Theme.ivory
            }
        }
        IvoryCard {
            id: card
            anchors.horizontalCenter: parent.horizontalCenter
            y: 820
            width: 940
            height: column.height + 92
            patterned: true
            opacity: Math.min(1, Math.max(0, view.popup.fadeIn * 4 - 1.4))
            Column {
                id: column

                readonly property bool hasMoney: view.prizes.coin !== undefined
                readonly property bool wonMoney: [view.prizes.coin, view.prizes.gem, view.prizes.ticket].some(amount => Number(amount) > 0)

                x: 44
                y: 32
                width: parent.width - 88
                spacing: 24
                Heading {
                    width: parent.width
                    text: view.won ? "جایزه‌های تو" : "نتیجه‌ی تو"
                    size: Theme.sectionSize
                    color: Theme.inkSoft
                    horizontalAlignment: Text.AlignHCenter
                }
                Label {
                    visible: !column.wonMoney
                    width: parent.width
                    height: 110
                    text: view.popup.outcome === GameResultPopup.Lost ? "این بار جایزه‌ای نبود؛ دست بعد جبران کن!" : "این بازی سکه و جم نداشت"
                    horizontalAlignment: Text.AlignHCenter
                }
                Row {
                    id: money

                    readonly property real cell: column.hasMoney ? (width - 2 * spacing) / 3 : width

                    visible: column.wonMoney
                    width: parent.width
                    layoutDirection: Qt.RightToLeft
                    spacing: 24
                    Prize { visible: column.hasMoney; width: money.cell; name: "coin"; picture: "currency/coin"; title: "سکه" }
                    Prize { visible: column.hasMoney; width: money.cell; name: "gem"; picture: "currency/gem"; title: "جم" }
                    Prize { width: money.cell; name: "ticket"; picture: "currency/ticket"; title: "بلیت" }
                }
                Row {
                    id: standings
                    width: parent.width
                    layoutDirection: Qt.RightToLeft
                    spacing: 24
                    Standing { width: (standings.width - 24) / 2; name: "rank"; picture: "ui/trophy"; title: "رتبه"; color: "#FDE7B6"; ink: Theme.saffronDeep }
                    Standing { width: (standings.width - 24) / 2; name: "score"; picture: "currency/star"; title: "امتیاز"; sign: "+"; color: "#E6DDFD"; ink: Theme.violetDeep }
                }
            }
        }
        Button {
            objectName: "closeResult"
            anchors { horizontalCenter: parent.horizontalCenter; top: card.bottom; topMargin: 64 }
            width: 700
            height: 164
            style: Theme.Green
            text: view.won ? "دریافت" : "ادامه"
            scale: view.part(0.75, 1)
            onClicked: view.popup.OnCloseButtonClick()
        }
    }
}

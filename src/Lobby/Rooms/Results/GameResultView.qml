pragma ComponentBehavior: Bound
import QtQuick
import Velk.App
import Velk.Rooms

//! What a game has brought: prizes, rank and score. Who has won was said at the table; here it is a word beside.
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
    Item {
        id: stage

        width: 1080
        height: 1760
        anchors.centerIn: parent
        scale: Math.min(1, parent.height / height, parent.width / width)

        Picture {
            anchors.centerIn: chest
            width: 900
            height: 900
            source: "parts/glow-saffron"
            opacity: view.won ? 0.8 * Math.min(1, view.popup.fadeIn * 3) : 0
        }
        Picture {
            id: chest
            width: 420
            height: 386
            anchors.horizontalCenter: parent.horizontalCenter
            y: 250
            source: "parts/chest"
            opacity: view.won ? 1 : 0.55
            scale: view.part(0, 0.35)
        }
        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 650
            text: view.won ? "جایزه‌های تو" : "نتیجه‌ی تو"
            size: Theme.displaySize
            color: Theme.ivory
            scale: view.part(0.15, 0.5)
        }
        IvoryCard {
            id: card
            TutorialHighlightTarget.targetID: "resultPrizes"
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
                Chip {
                    anchors.horizontalCenter: parent.horizontalCenter
                    icon: view.won ? "ui/crown" : "ui/info"
                    text: view.title
                    onIvory: true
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
            TutorialHighlightTarget.targetID: "resultClose"
            TutorialClickTarget.targetID: "resultClose"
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

pragma ComponentBehavior: Bound
import QtQuick
import Velk.App
import Velk.Rooms

//! What a match has brought: one large prize, smaller ones beside it, and below them the points that came or went.
//! Only what has changed is there. Who has won was said at the table.
Item {
    id: view

    required property GameResultPopup popup
    readonly property bool won: popup.outcome === GameResultPopup.Won
    readonly property var prizes: popup.prizes
    //! A long card leaves less room above it.
    readonly property real lead: Math.max(0, (height - 1920) / 2)

    //! 0 for what has not changed.
    function amount(prize: string): int { return Number(prizes[prize]) || 0; }
    function signed(amount: int): string { return "\u200E" + (amount < 0 ? "−" : "+") + Math.abs(amount).toLocaleString(Qt.locale("en"), "f", 0); }
    //! How far the part that comes in between these two moments is, a little beyond 1 before it rests.
    function part(from: real, to: real): real {
        const t = Math.max(0, Math.min(1, (popup.fadeIn - from) / (to - from))) - 1;
        return t * t * (2.2 * t + 1.2) + 1;
    }

    component Small: Surface {
        id: small

        required property string prize
        required property string picture
        required property string text
        readonly property int amount: view.amount(prize)

        visible: amount !== 0
        width: view.amount("gem") && view.amount("ticket") ? 446 : parent.width
        height: 176
        radius: Theme.rowRadius
        color: Theme.cardWhite
        border: 4
        borderColor: Theme.ivoryShade
        scale: view.part(0.55, 0.85)
        Component.onCompleted: view.popup.setPrizeItem(prize, art)
        Picture {
            id: art
            anchors { right: parent.right; rightMargin: 24; verticalCenter: parent.verticalCenter }
            width: 136
            height: 136
            source: small.picture
        }
        NumberLabel {
            anchors { right: art.left; rightMargin: 24; left: parent.left; leftMargin: 16 }
            y: 12
            height: 90
            value: view.signed(small.amount)
            size: 64
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 32
        }
        Label {
            anchors { right: art.left; rightMargin: 24 }
            y: 98
            height: 56
            text: small.text
            size: Theme.secondarySize
            color: Theme.inkSoft
        }
    }
    //! The arrow and the sign say that it is no place in a list.
    component Change: Surface {
        id: change

        required property string prize
        required property string text
        required property string picture
        readonly property int amount: view.amount(prize)
        readonly property bool up: amount >= 0

        visible: amount !== 0
        width: parent.width
        height: 132
        radius: Theme.rowRadius
        color: up ? "#E3F1CF" : "#FBDDE0"
        scale: view.part(0.7, 1)
        Picture {
            id: symbol
            anchors { right: parent.right; rightMargin: 32; verticalCenter: parent.verticalCenter }
            width: 96
            height: 96
            source: change.picture
        }
        Label {
            anchors { right: symbol.left; rightMargin: 28; verticalCenter: parent.verticalCenter }
            text: change.text
            size: 40
            bold: true
        }
        Surface {
            id: disc
            x: 28
            anchors.verticalCenter: parent.verticalCenter
            width: 84
            height: 84
            radius: 42
            color: change.up ? "#47801F" : Theme.pomegranate
            edge: 7
            edgeColor: change.up ? "#3F7419" : Theme.pomegranateDeep
            Picture {
                anchors { centerIn: parent; verticalCenterOffset: -3 }
                width: 56
                height: 56
                rotation: change.up ? -90 : 90
                source: "ui/back"
                tint: "white"
            }
        }
        NumberLabel {
            objectName: "change-" + change.prize
            anchors { left: disc.right; leftMargin: 20; verticalCenter: parent.verticalCenter }
            value: view.signed(change.amount)
            size: 60
            color: change.up ? Theme.success : Theme.error
        }
    }

    anchors.fill: parent
    opacity: 1 - Math.min(1, popup.fadeOut * 1.6)

    Item {
        anchors.fill: parent
        opacity: Math.min(1, view.popup.fadeIn * 5)
        Ground { anchors.fill: parent }
        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            y: view.lead + 390 - 1250
            width: 2500
            height: 2500
            source: "parts/rays"
            opacity: view.won ? 1 : 0.16
            RotationAnimation on rotation { from: 0; to: 360; duration: Theme.raysTime; loops: Animation.Infinite; running: view.won }
        }
        Picture {
            anchors.horizontalCenter: parent.horizontalCenter
            y: view.lead - 160
            width: 1100
            height: 1100
            source: view.won ? "parts/glow-saffron" : "parts/glow-violet"
        }
        Picture {
            visible: view.won
            anchors.fill: parent
            source: "parts/confetti"
            crop: true
        }
    }
    // A tap anywhere hurries it on, and the button closes it
    MouseArea {
        anchors.fill: parent
        onClicked: if (view.popup.fadeIn < 1) view.popup.OnCloseButtonClick()
    }
    Item {
        id: stage

        width: 1080
        height: parent.height / scale
        anchors.centerIn: parent
        scale: Math.min(1, parent.height / 1920, parent.width / width)

        Item {
            id: story
            // What there is stands in the middle above the button
            width: parent.width
            height: card.y + card.height
            y: Math.max(0, (stage.height - 312 - 40 - height) / 2)
            Picture {
                visible: view.won
                anchors.horizontalCenter: parent.horizontalCenter
                y: 52
                width: 600
                height: 540
                source: "packs/coins-6"
                scale: view.part(0, 0.35)
            }
            Picture {
                visible: !view.won
                anchors.horizontalCenter: parent.horizontalCenter
                y: 100
                width: 480
                height: 480
                source: "parts/chest"
                scale: view.part(0, 0.35)
            }
            Heading {
                width: parent.width
                y: 592
                height: 140
                text: view.popup.isLottery && view.won ? "جایزه‌های لاتاری" : view.won ? "جایزه‌های تو" : "نتیجه‌ی تو"
                size: 92
                color: "white"
                horizontalAlignment: Text.AlignHCenter
                scale: view.part(0.15, 0.5)
            }
            IvoryCard {
                id: card
                TutorialHighlightTarget.targetID: "resultPrizes"
                x: Theme.margin
                y: 760
                width: parent.width - 2 * Theme.margin
                height: rows.height + 110
                radius: Theme.dialogRadius
                edge: 14
                elevation: 3
                patterned: true
                opacity: Math.min(1, Math.max(0, view.popup.fadeIn * 4 - 1.4))
                Column {
                    id: rows
                    x: 48
                    y: 48
                    width: parent.width - 96
                    spacing: 24
                    Surface {
                        readonly property int amount: view.amount("coin")
                        visible: amount !== 0
                        width: parent.width
                        height: 204
                        radius: Theme.rowRadius
                        topColor: amount > 0 ? "#FFDE85" : Theme.cardWhite
                        color: amount > 0 ? "#FFC845" : Theme.cardWhite
                        edge: amount > 0 ? 12 : 0
                        edgeColor: Theme.saffronDeep
                        border: amount > 0 ? 0 : 4
                        borderColor: Theme.ivoryShade
                        scale: view.part(0.45, 0.75)
                        Row {
                            anchors { centerIn: parent; verticalCenterOffset: -6 }
                            layoutDirection: Qt.RightToLeft
                            spacing: 30
                            Picture {
                                id: coin
                                width: 164
                                height: 164
                                source: "currency/coin"
                                Component.onCompleted: view.popup.setPrizeItem("coin", coin)
                            }
                            NumberLabel {
                                height: 164
                                value: view.signed(view.amount("coin"))
                                size: 120
                                color: view.amount("coin") > 0 ? Theme.inkGold : Theme.error
                            }
                        }
                    }
                    Row {
                        visible: view.amount("gem") !== 0 || view.amount("ticket") !== 0
                        width: parent.width
                        layoutDirection: Qt.RightToLeft
                        spacing: 28
                        Small { prize: "gem"; picture: "currency/gem"; text: "الماس" }
                        Small { prize: "ticket"; picture: "currency/ticket"; text: "بلیت" }
                    }
                    Change { prize: "rank"; picture: "currency/cup"; text: "امتیاز رتبه‌بندی" }
                    Change { prize: "score"; picture: "currency/star"; text: "امتیاز بازی" }
                    Label {
                        visible: ["coin", "gem", "ticket", "rank", "score"].every(prize => view.amount(prize) === 0)
                        width: parent.width
                        height: 132
                        text: "این بازی چیزی را تغییر نداد"
                        horizontalAlignment: Text.AlignHCenter
                    }
                }
            }
        }
        Button {
            objectName: "closeResult"
            TutorialHighlightTarget.targetID: "resultClose"
            TutorialClickTarget.targetID: "resultClose"
            x: Theme.margin
            y: Math.max(story.y + story.height + 40, stage.height - height - 140)
            width: parent.width - 2 * Theme.margin
            height: 172
            style: Theme.Green
            text: view.won ? "دریافت" : "ادامه"
            icon: view.won ? "ui/gift" : ""
            scale: view.part(0.75, 1)
            onClicked: view.popup.OnCloseButtonClick()
        }
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Lottery

//! A lottery event with its three tabs, and help and history above.
Item {
    id: view

    required property LotteryEventController lottery
    required property LotteryPanelTabs tabs

    //! The content of a tab.
    component Page: SceneObject {
        property int tab
        active: view.tabs.active === tab
        x: Theme.margin
        y: 304
        width: view.width - 2 * Theme.margin
        height: view.height - y
    }

    anchors.fill: parent

    MouseArea { anchors.fill: parent }
    Ground { anchors.fill: parent }
    Page {
        tab: LotteryPanelTabs.Lottery
        LotteryEvent { anchors.fill: parent; lottery: view.lottery }
    }
    Page {
        tab: LotteryPanelTabs.Leaderboard
        LotteryLeaderboardController { id: leaderboard; lotteryEvent: view.lottery }
        LotteryRanking { anchors.fill: parent; leaderboard: leaderboard }
    }
    Page {
        tab: LotteryPanelTabs.History
        LotteryHistoryManager { id: history }
        LotteryHistory { anchors.fill: parent; history: history }
    }
    // What scrolls disappears below the header
    Ground { width: parent.width; height: 304; wholeHeight: view.height; fade: 24 }
    Header {
        title: "جایزه‌ی ویژه"
        rightIcon: "ui/close"
        leftIcon: "ui/help"
        onBack: view.lottery.ClosePanel()
        onLeftClicked: view.lottery.OpenHelpPanel()
    }
    IconButton {
        objectName: "lotteryHistory"
        x: 152
        y: 32
        icon: "ui/history"
        description: "تاریخچه"
        onClicked: view.lottery.OpenHistoryPanel()
    }
    Segments {
        x: Theme.margin
        y: 164
        width: parent.width - 2 * Theme.margin
        options: ["رویداد", "برترین‌ها", "تاریخچه"]
        currentIndex: view.tabs.active
        onSelected: index => view.tabs.Select(index)
    }

    OverlayPage {
        active: view.lottery.isHistoryOpen
        title: "لاتاری‌های گذشته"
        onClosed: view.lottery.CloseHistoryPanel()
        LotteryHistoryManager { id: pastLotteries }
        LotteryHistory { x: Theme.margin; width: parent.width - 2 * Theme.margin; height: parent.height; history: pastLotteries }
    }
    Sheet {
        open: view.lottery.isHelpOpen
        bodyHeight: guide.height + 220
        onClosed: view.lottery.CloseHelpPanel()
        Column {
            id: guide
            x: 64
            y: 90
            width: parent.width - 128
            spacing: 28
            Heading { width: parent.width; text: "لاتاری چطور کار می‌کند؟"; horizontalAlignment: Text.AlignHCenter }
            Repeater {
                model: [
                    { icon: "ui/play", text: "بازی‌های این لاتاری را با «" + Words.menu.playWithTicket + "» شروع کن." },
                    { icon: "ui/lottery", text: "با هر بردِ آن یک بلیت می‌گیری. بلیت‌های همه‌ی بازیکنان با هم جمع می‌شود." },
                    { icon: "ui/gift", text: "بلیت‌های تقویم، گردونه، ویدیوها و کانال‌ها در جام بزرگ ماه حساب می‌شوند." },
                    { icon: "ui/unlock", text: "هر جایزه با رسیدن همه‌ی بلیت‌ها به عددِ کنارش باز می‌شود." },
                    { icon: "ui/trophy", text: "در پایان، هر جایزه‌ی بازشده به قید قرعه به یکی از دارندگان بلیت می‌رسد. هر بلیت یک شانس است." }
                ]
                Item {
                    id: rule
                    required property var modelData
                    width: guide.width
                    height: Math.max(96, words.implicitHeight)
                    Surface {
                        id: disc
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        width: 96
                        height: 96
                        radius: 48
                        color: Theme.turquoise
                        Picture { anchors.centerIn: parent; width: 54; height: 54; source: rule.modelData.icon; tint: "white" }
                    }
                    Label {
                        id: words
                        anchors { right: disc.left; rightMargin: 28; left: parent.left; verticalCenter: parent.verticalCenter }
                        text: rule.modelData.text
                        wrapMode: Text.Wrap
                    }
                }
            }
        }
    }
}

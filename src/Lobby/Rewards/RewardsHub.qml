import QtQuick
import Velk.App
import Velk.Host
import Velk.RewardWallet
import Velk.Rewards

//! The frame of all reward sections: the wallet above, the six sections below.
SceneObject {
    id: hub

    signal closed

    readonly property bool isNarrow: width < 1040

    anchors.fill: parent

    DailyRewardPanel {
        id: panel
        objectName: "rewards"
        onClosed: hub.closed()
    }

    TouchBlocker { anchors.fill: parent }
    Ground { anchors.fill: parent }
    IconButton {
        id: back
        objectName: "closeRewards"
        anchors { right: parent.right; rightMargin: Theme.margin }
        y: 32
        icon: "ui/back"
        description: "بازگشت"
        onClicked: panel.BackCloseButtonClick()
    }
    Heading {
        id: title
        anchors { right: back.left; rightMargin: 28 }
        y: 80 - height / 2
        text: "جایزه‌ها"
        size: hub.isNarrow ? 40 : Theme.pageTitleSize
        color: Theme.ivory
    }
    Row {
        id: wallet
        x: Theme.margin
        y: 44
        scale: Math.min(1, (title.x - 24 - x) / width)
        transformOrigin: Item.Left
        layoutDirection: Qt.RightToLeft
        spacing: hub.isNarrow ? 20 : 30
        WalletPill { objectName: "rewardCoins"; icon: "currency/coin"; mainUnit: 1 }
        WalletPill { objectName: "rewardGems"; icon: "currency/gem"; mainUnit: 2 }
        WalletPill { objectName: "rewardTickets"; icon: "currency/ticket"; mainUnit: 3 }
    }
    Item {
        id: body
        x: Theme.margin
        y: 176
        width: parent.width - 2 * Theme.margin
        height: parent.height - y - 188 - 40

        RewardSection { active: panel.section === DailyRewardPanel.DailyCalender; source: Qt.resolvedUrl("CalendarSection.qml") }
        RewardSection { active: panel.section === DailyRewardPanel.LuckyWheel; source: Qt.resolvedUrl("WheelSection.qml") }
        RewardSection { active: panel.section === DailyRewardPanel.VideoAds; source: Qt.resolvedUrl("VideoSection.qml") }
        RewardSection {
            id: channels
            active: panel.section === DailyRewardPanel.SocialChannel
            source: Qt.resolvedUrl("ChannelsPlace.qml")
        }
        RewardSection {
            id: invitations
            active: panel.section === DailyRewardPanel.InviteFriend
            source: Qt.resolvedUrl("InvitePlace.qml")
        }
        RewardSection { active: panel.section === DailyRewardPanel.MiningCoin; source: Qt.resolvedUrl("MiningSection.qml") }
    }
    BottomBar {
        objectName: "rewardSections"
        tabs: [
            { icon: "ui/calendar", text: "تقویم" },
            { icon: "ui/wheel", text: "گردونه" },
            { icon: "ui/video", text: "ویدیو" },
            { icon: "ui/share", text: "کانال‌ها" },
            { icon: "ui/add-friend", text: "دعوت" },
            { icon: "ui/mining", text: "معدن" }
        ]
        counts: [panel.isCalendarWaiting, panel.isSpinnerWaiting, 0, channels.waiting, invitations.waiting, panel.isMiningWaiting].map(Number)
        currentIndex: panel.section
        onSelected: (index) => panel.select(index)
    }
}

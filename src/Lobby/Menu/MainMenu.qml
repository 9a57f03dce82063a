import QtQuick
import Velk.App
import Velk.Host
import Velk.Menu

//! The home screen: wallet above, five tabs below, and the pages that slide between them.
Item {
    id: menu

    required property MainMenuPanel panel

    Ground { anchors.fill: parent }
    Item {
        id: pages

        property int shown
        readonly property var all: [leaderBoardPanel, socialPanel, gamePanel, shopPanel, supportPanel]

        anchors { fill: parent; topMargin: 172 }
        Component.onCompleted: {
            shown = menu.panel.currentTab;
            all[shown].active = true;
        }

        // The lower tab lies further to the left, and so does its page
        function slideTo(tab: int) {
            const distance = shown < tab ? -width : width;
            all[shown].leave(distance);
            all[tab].enter(-distance);
            shown = tab;
        }
        Connections {
            target: menu.panel
            function onCurrentTabChanged() { pages.slideTo(menu.panel.currentTab) }
        }

        TabPage {
            id: leaderBoardPanel
            FeaturePage { tab: "leaderboard" }
        }
        TabPage {
            id: socialPanel
            FeaturePage { id: social; tab: "social" }
        }
        TabPage {
            id: gamePanel
            GamesPage { anchors.fill: parent; panel: menu.panel; dailyRewards: dailyRewards }
        }
        TabPage {
            id: shopPanel
            FeaturePage { tab: "shop" }
        }
        TabPage {
            id: supportPanel
            FeaturePage { tab: "support" }
        }
    }
    // What scrolls disappears below the header
    Ground {
        width: parent.width
        height: pages.y + 16
        wholeHeight: menu.height
        fade: 40
    }
    MenuHeader {
        objectName: "header"
        width: parent.width
        panel: menu.panel
    }
    BottomBar {
        objectName: "tabs"
        TutorialHighlightTarget.targetID: "menuTabs"
        // First at the right, while the first page is the leftmost
        readonly property int last: tabs.length - 1
        tabs: [
            { icon: "ui/support", text: Words.menu.support },
            { icon: "ui/shop", text: Words.menu.shop },
            { icon: "ui/home", text: Words.menu.games },
            { icon: "ui/friends", text: Words.menu.friends },
            { icon: "ui/leaderboard", text: Words.menu.leaderboard }
        ]
        counts: [0, 0, 0, social.count, 0]
        currentIndex: last - menu.panel.currentTab
        onSelected: (index) => menu.panel.selectTab(last - index)
    }
    FeatureOverlay {
        id: dailyRewards
        objectName: "dailyRewardPanel"
        active: menu.panel.isDailyRewardOpen
        place: "rewards"
        onClosed: menu.panel.closeDailyReward()
    }
    SceneObject {
        id: inbox
        objectName: "inboxPanel"
        active: menu.panel.isInboxOpen
        anchors.fill: parent

        // Read when it is first opened
        Loader {
            readonly property bool wanted: inbox.activeInScene
            anchors.fill: parent
            onWantedChanged: if (wanted && source == "") source = FeatureTabs.page("inbox")
        }
    }
    SideMenu {
        objectName: "sideMenu"
        anchors.fill: parent
        panel: menu.panel
    }
}

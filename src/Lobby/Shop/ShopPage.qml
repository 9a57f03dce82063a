import QtQuick
import Velk.App
import Velk.Host
import Velk.Shop

//! The shop in the main menu.
SceneObject {
    id: page

    anchors.fill: parent

    SimpleShopManager {
        id: shop
        specialOffersContainer: offers
        categories: [
            CategoryPanel { name: "سکه"; categoryId: 1; pictures: "packs/coins-" },
            CategoryPanel { name: "الماس"; categoryId: 2; pictures: "packs/gems-" },
            CategoryPanel { name: "بلیت"; categoryId: 3; pictures: "currency/ticket" }
        ]
        onCurrentTabChanged: {
            toTop.restart();
            for (let i = 0; i < sections.count; ++i) sections.itemAt(i).appear();
        }
    }

    Flickable {
        id: scroll
        anchors { fill: parent; topMargin: tabs.y + tabs.height }
        contentHeight: content.height + 240
        boundsBehavior: Flickable.DragOverBounds
        clip: true
        NumberAnimation { id: toTop; target: scroll; property: "contentY"; to: 0; duration: 300; easing.type: Easing.OutQuad }

        Column {
            id: content
            x: Theme.margin
            width: parent.width - 2 * Theme.margin
            topPadding: 40
            spacing: 40

            Column {
                id: offers
                TutorialHighlightTarget.targetID: "shopOffer"
                visible: shop.showsSpecialOffers
                width: parent.width
                spacing: 24
                Repeater {
                    model: shop.specialOffers
                    SpecialOffer {
                        required property ItemManager modelData
                        width: offers.width
                        item: modelData
                    }
                }
            }
            Repeater {
                id: sections
                model: shop.categories
                ShopSection {
                    required property CategoryPanel modelData
                    width: content.width
                    category: modelData
                    onMoreWanted: shop.GoToCategory(category.categoryId)
                }
            }
        }
    }
    Segments {
        id: tabs
        objectName: "shopTabs"
        TutorialHighlightTarget.targetID: "shopTabs"
        TutorialClickTarget.targetID: "shopTabs"
        visible: shop.visibleTabs.length > 0
        x: Theme.margin
        y: 16
        width: parent.width - 2 * Theme.margin
        currentScale: 1.15
        options: shop.visibleTabs.map(tab => tab === 0 ? "همه" : shop.categories[tab - 1].name)
        currentIndex: shop.visibleTabs.indexOf(shop.currentTab)
        onSelected: index => shop.ShowTab(shop.visibleTabs[index])
    }
}

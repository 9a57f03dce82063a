/*
 * Declares what the developers' tools add to the app: a QML part above the scenes, another among
 * the panels, and a list of test screens. The declaration is one chained expression that fills a
 * static object, so no function has to be called for it. DeveloperMenu::screens() later walks
 * Feature::developerScreens() and hands title, detail, icon, file and isFull to QML. A further
 * tool therefore needs one more link in this chain and its QML file, with no change to the menu.
 */
#include "Core/App/Feature.h"

// Built during static initialisation, when the application object may not exist yet, so the links
// should hold plain data and nothing that needs a running app. A developerScreen takes title,
// detail, icon and QML file in that order; the extra true at the end, as for Controls, sets
// isFull.
static const Feature tools =
    Feature("Velk.DevTools")
        .part(Feature::AboveScenes, "Menu/DeveloperScreens.qml")
        .part(Feature::Panels, "OlderPages/OlderPanels.qml", 52)
        .developerScreen("Popup bench", "dialogs, toasts, banners and their checks", "ui/bell",
                         "PopupBench/PopupBench.qml")
        .developerScreen("Currency flights", "coins and gems on their way to a counter", "ui/gift",
                         "CurrencyFlights/CurrencyBench.qml")
        .developerScreen("Controls", "everything that screens are made of", "ui/menu",
                         "Gallery/ControlsGallery.qml", true)
        .developerScreen("Cards and bars", "user cards, side menus, choice of a date", "ui/profile",
                         "Gallery/ShellGallery.qml", true)
        .developerScreen("Small parts", "masks, patterns, typefaces, permissions", "ui/more",
                         "Gallery/PartsGallery.qml")
        .developerScreen("Sounds", "each effect and each piece of music", "ui/music",
                         "Gallery/SoundBench.qml")
        .developerScreen("Tables", "any game against bots, at once", "ui/play", "Tables/TableBench.qml")
        .developerScreen("Panels", "shows any panel of the lobby", "ui/home", "Aids/PanelList.qml")
        .developerScreen("Aids", "log, game information, pictures of the screen", "ui/bug",
                         "Aids/AidsPage.qml")
        .developerScreen("Rewards by hand", "calls of the economy's web API", "ui/mining",
                         "ApiHarness/EconomyHarness.qml")
        .developerScreen("Server", "which one the app talks to", "ui/settings", "ServerPanel/ServerPanel.qml")
        .developerScreen("Chat storage", "a sample in files and in a database, with its self-test", "ui/chat",
                         "ChatStorage/ChatStorageBench.qml")
        .developerScreen("Message hub", "texts between components", "ui/send",
                         "MessageHub/MessageHubBench.qml")
        .developerScreen("Stored data", "delete it, and start again", "ui/trash",
                         "StoredData/StoredDataPage.qml")
        .developerScreen("Sticker calls", "the web API of stickers", "ui/sticker",
                         "Stickers/StickerBench.qml")
        .developerScreen("Friend calls", "the web API of friends and reports", "ui/friends",
                         "Friends/FriendBench.qml")
        .developerScreen("Inbox calls", "messages and reminders", "ui/inbox", "Inbox/InboxBench.qml")
        .developerScreen("Older shop", "coins on a fixed number of places", "ui/shop",
                         "Shop/OldShopPage.qml");

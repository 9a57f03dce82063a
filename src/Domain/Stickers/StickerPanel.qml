import QtQuick
import Velk.App
import Velk.Host

//! The sticker sheet of a chat: history with the favourites above it, moods, and packs. Holding a sticker makes it a
//! favourite, or ends that.
SceneObject {
    id: panel

    //! "normal" in conversations, "game" at tables.
    required property string mode

    function open() { stickers.OpenPanel(); }
    function close() { stickers.ClosePanel(); }

    objectName: "stickerPanel"
    anchors.fill: parent

    StickerController {
        id: stickers
        mode: panel.mode
        categoryIcons: [
            { categoryName: "Love", icon: "stickers/love" },
            { categoryName: "Like", icon: "ui/like" },
            { categoryName: "Dislike", icon: "ui/dislike" },
            { categoryName: "Celebrate", icon: "stickers/party" },
            { categoryName: "Hello", icon: "ui/hand" },
            { categoryName: "Happy", icon: "stickers/laugh" },
            { categoryName: "Surprised", icon: "stickers/wow" },
            { categoryName: "Sad", icon: "stickers/cry" },
            { categoryName: "Angry", icon: "stickers/angry" },
            { categoryName: "Neutral", icon: "stickers/teahouse-smile" },
            { categoryName: "Thinking", icon: "stickers/think" },
            { categoryName: "Silly", icon: "stickers/cool" }
        ]
    }
    StickerPanelView { id: view; controller: stickers }

    component Sticker: StickerGridSlot {
        id: sticker
        required property var modelData
        readonly property bool locked: !modelData.usable

        objectName: "sticker" + modelData.id
        url: modelData.url
        Loader {
            active: sticker.locked
            x: 6
            y: parent.height - 60
            sourceComponent: Surface {
                width: 56
                height: 56
                radius: 28
                color: Theme.night800
                border: 4
                borderColor: Theme.ivory
                Picture { anchors.centerIn: parent; width: 32; height: 32; source: "ui/lock"; tint: Theme.saffronLight }
            }
        }
        MouseArea {
            anchors.fill: parent
            onClicked: stickers.OnStickerClicked(sticker.modelData.id)
            onPressAndHold: stickers.toggleFavorite(sticker.modelData.id)
        }
    }

    Loader {
        id: sheet
        readonly property bool open: stickers.open
        //! 0 below the screen, 1 risen.
        property real rise: open ? 1 : 0

        Behavior on rise { NumberAnimation { duration: Theme.sheetTime; easing.type: Easing.OutCubic } }
        anchors.fill: parent
        active: open || rise > 0
        sourceComponent: Item {
            Scrim { opacity: sheet.rise; onClicked: stickers.ClosePanel() }
            Surface {
                id: body
                readonly property bool history: stickers.selected === -2
                readonly property var favouriteCards: stickers.quickBar
                readonly property bool quick: history && stickers.quickBar.length > 0
                readonly property real shown: history ? 1330 : 1270
                //! The grid shows the favourites that the bar has no place for, and those that it has.
                property bool allFavourites: false
                readonly property var listed: quick && allFavourites ? stickers.favorites : stickers.stickers
                readonly property bool forSale: stickers.offer.id !== undefined

                width: parent.width
                height: 1330 + radius // as it is drawn, whatever shows of it
                y: parent.height - shown * sheet.rise + 60 * (1 - sheet.rise)
                radius: Theme.dialogRadius
                topColor: Theme.night700
                color: Theme.night800
                lip: 5
                edgeColor: Theme.night500
                elevation: 3

                // One after the other, so that those that stay are seen to move
                function showFavourites() {
                    const wanted = favouriteCards;
                    for (let i = favourites.count - 1; i >= 0; --i)
                        if (!wanted.some(card => card.id === favourites.get(i).sticker)) favourites.remove(i);
                    wanted.forEach((card, i) => {
                        let from = i;
                        while (from < favourites.count && favourites.get(from).sticker !== card.id) ++from;
                        if (from === favourites.count) favourites.insert(i, { sticker: card.id, url: card.url });
                        else if (from !== i) favourites.move(from, i, 1);
                    });
                }
                onFavouriteCardsChanged: showFavourites()

                MouseArea { anchors.fill: parent }
                ListView {
                    objectName: "stickerTabs"
                    x: 24
                    y: 64
                    width: parent.width - 48
                    height: 128
                    orientation: ListView.Horizontal
                    layoutDirection: Qt.RightToLeft
                    spacing: 12
                    clip: true
                    model: stickers.tabs
                    currentIndex: stickers.tabs.findIndex(tab => tab.barId === stickers.selected)
                    highlightMoveDuration: 200
                    delegate: Item {
                        id: tab
                        required property var modelData
                        readonly property bool chosen: stickers.selected === modelData.barId
                        objectName: "stickerTab" + modelData.barId
                        width: 128
                        height: 128
                        opacity: chosen ? 1 : 0.45
                        Surface {
                            anchors.fill: parent
                            radius: 36
                            color: tab.chosen ? Theme.turquoiseDeep : Theme.well
                            border: tab.chosen ? 5 : 0
                            borderColor: Theme.turquoise
                        }
                        Picture {
                            readonly property bool glyph: source.startsWith("ui/")
                            visible: source
                            anchors.centerIn: parent
                            width: glyph ? 84 : 104
                            height: width
                            source: tab.modelData.icon ?? ""
                            tint: glyph ? "white" : "transparent"
                        }
                        StickerGridSlot { id: image; anchors.centerIn: parent; width: 104; height: 104; url: tab.modelData.url ?? "" }
                        Label {
                            visible: !tab.modelData.icon && (!image.url || image.missing)
                            anchors { fill: parent; margins: 8 }
                            text: tab.modelData.label ?? ""
                            size: Theme.captionSize
                            color: "white"
                            horizontalAlignment: Text.AlignHCenter
                        }
                        MouseArea { anchors.fill: parent; onClicked: stickers.OnPackClicked(tab.modelData.barId) }
                    }
                }
                Heading {
                    anchors { right: parent.right; rightMargin: 40 }
                    y: 214
                    text: body.quick ? "علاقه‌مندی‌ها" : stickers.title
                    size: Theme.sectionSize
                    color: Theme.ivory
                }
                Glass {
                    visible: body.quick
                    x: 24
                    y: 300
                    width: parent.width - 48
                    height: 184
                    Row {
                        id: quickBar
                        readonly property real cell: Math.min(156, (parent.width - 36 - 5 * spacing) / 6)
                        anchors { right: parent.right; rightMargin: 18; verticalCenter: parent.verticalCenter }
                        layoutDirection: Qt.RightToLeft
                        spacing: 10
                        add: Transition { NumberAnimation { property: "scale"; from: 0; to: 1; duration: 300; easing.type: Easing.OutBack } }
                        move: Transition { NumberAnimation { property: "x"; duration: 300; easing.type: Easing.OutBack } }
                        Repeater {
                            model: ListModel { id: favourites }
                            delegate: Item {
                                id: place
                                required property int sticker
                                required property string url
                                width: quickBar.cell
                                height: width
                                Sticker { anchors.fill: parent; modelData: ({ id: place.sticker, url: place.url, usable: true }) }
                            }
                        }
                    }
                }
                Button {
                    objectName: "allFavourites"
                    visible: body.quick && stickers.favorites.length > stickers.quickBar.length
                    x: 40
                    y: 196
                    width: 300
                    height: 96
                    size: Theme.secondarySize
                    style: body.allFavourites ? Theme.Turquoise : Theme.Night
                    text: body.allFavourites ? "تاریخچه" : "همه (" + stickers.favorites.length + ")"
                    onClicked: body.allFavourites = !body.allFavourites
                }
                Heading {
                    visible: body.quick
                    anchors { right: parent.right; rightMargin: 40 }
                    y: 510
                    text: body.allFavourites ? "همه‌ی علاقه‌مندی‌ها" : stickers.title
                    size: Theme.sectionSize
                    color: Theme.ivory
                }
                GridView {
                    objectName: "stickerGrid"
                    x: (parent.width - width) / 2
                    y: body.quick ? 600 : 306
                    width: 4 * cellWidth
                    height: body.shown - y - (body.forSale ? 224 : 0)
                    cellWidth: Math.min(252, Math.floor(parent.width / 4))
                    cellHeight: 238
                    layoutDirection: Qt.RightToLeft
                    clip: true
                    bottomMargin: 24
                    model: body.listed
                    delegate: Item {
                        required property var modelData
                        width: GridView.view.cellWidth
                        height: 238
                        Sticker { anchors.horizontalCenter: parent.horizontalCenter; width: 216; height: 216; modelData: parent.modelData }
                    }
                }
                Label {
                    readonly property bool none: body.listed.length === 0 && !stickers.loading
                    visible: none
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 760
                    text: stickers.unavailable ? "خطا در ارتباط با سرور" : body.history ? "هنوز استیکری نفرستاده‌ای" : "استیکری نیست"
                    color: Theme.lilac
                }
                Label {
                    visible: stickers.loading
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: 760
                    text: "در حال بارگذاری…"
                    color: Theme.lilac
                }
                Button {
                    objectName: "buyPack"
                    visible: body.forSale
                    enabled: !stickers.loading
                    x: 24
                    y: body.shown - height - 40
                    width: parent.width - 48
                    height: 164
                    text: "خرید بسته"
                    icon: "ui/unlock"
                    style: Theme.Yellow
                    size: Theme.buttonSize
                    price: stickers.offer.price ? Theme.persianNumbers(stickers.offer.price) : ""
                    priceIcon: stickers.offer.unit === 1 ? "currency/coin" : "currency/gem"
                    onClicked: view.BuyButtonClick()
                }
                IconButton { objectName: "closeStickers"; x: 36; y: -48; icon: "ui/close"; style: Theme.Red; description: "بستن"; onClicked: stickers.ClosePanel() }
            }
        }
    }
}

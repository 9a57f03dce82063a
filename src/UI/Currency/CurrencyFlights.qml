import QtQuick
import Velk.App
import Velk.Host

//! The layer on which currency flies, above all panels. Give it the counters of the wallet.
SceneObject {
    id: layer

    property alias coinCounter: coin.targetUIController
    property alias diamondCounter: diamond.targetUIController
    property alias ticketCounter: ticket.targetUIController

    readonly property url collectSound: "qrc:/assets/sounds/popups/CurrencyCollect.wav"

    anchors.fill: parent
    z: 30000

    ScreenCanvas { id: canvas }

    CurrencyIconPool {}
    CurrencyAnimationManager {
        mainCanvas: canvas
        config: CurrencyAnimationConfig {}
        currencyItems: [
            CurrencyAnimationItem {
                id: coin
                currencyType: CurrencyType.Coin
                iconTemplate: Component { CurrencyIcon { source: "currency/coin" } }
                collectSound: layer.collectSound
            },
            CurrencyAnimationItem {
                id: diamond
                currencyType: CurrencyType.Diamond
                iconTemplate: Component { CurrencyIcon { source: "currency/gem" } }
                collectSound: layer.collectSound
            },
            CurrencyAnimationItem {
                id: ticket
                currencyType: CurrencyType.Ticket
                iconTemplate: Component { CurrencyIcon { source: "currency/ticket" } }
                collectSound: layer.collectSound
            },
            CurrencyAnimationItem {
                currencyType: CurrencyType.Cup
                iconTemplate: Component { CurrencyIcon { source: "currency/cup" } }
                collectSound: layer.collectSound
            },
            CurrencyAnimationItem {
                currencyType: CurrencyType.Star
                iconTemplate: Component { CurrencyIcon { source: "currency/star" } }
                collectSound: layer.collectSound
            }
        ]
    }
}

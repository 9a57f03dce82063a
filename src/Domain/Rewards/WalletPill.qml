import QtQuick
import Velk.App
import Velk.Host
import Velk.RewardWallet

//! What the user has of a currency, in the menu's header and on pages that cover it. Flying currency lands here.
SceneObject {
    id: purse

    required property string icon
    //! 1 coins, 2 gems, 3 tickets.
    required property int mainUnit
    property alias canAdd: pill.canAdd
    readonly property CurrencyTargetUI counter: landing

    width: pill.implicitWidth
    height: pill.implicitHeight

    WalletCounter { id: landing; mainUnit: purse.mainUnit }
    CurrencyPill {
        id: pill
        icon: purse.icon
        amount: landing.text
        canAdd: false
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.RewardWallet

//! What the user has of a currency, for pages that cover the menu's header. Flying currency lands here.
SceneObject {
    id: purse

    required property string icon
    //! 1 coins, 2 gems, 3 tickets.
    required property int mainUnit

    width: pill.implicitWidth
    height: pill.implicitHeight

    WalletCounter { id: counter; mainUnit: purse.mainUnit }
    CurrencyPill {
        id: pill
        icon: purse.icon
        amount: counter.text
        canAdd: false
    }
}

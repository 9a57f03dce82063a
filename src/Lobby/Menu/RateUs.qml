import QtQuick
import Velk.App
import Velk.Menu

//! The two questions of the rate-us prompt. Hidden, it lets touches through to the menu.
Item {
    id: page

    required property RateUsPopup panel

    component Question: Item {
        id: question
        property alias dialog: frame
        signal passed
        anchors.fill: parent
        Scrim { onClicked: question.passed() }
        DialogFrame { id: frame; anchors.centerIn: parent }
    }

    Question {
        objectName: "askFeeling"
        visible: page.panel.isAsking
        onPassed: page.panel.AskFeelingBackgroundButtonClick()
        dialog {
            art: "stickers/love"
            title: "بازی به دلت نشسته؟"
            message: "نظر تو کمک می‌کند بهتر شویم."
            buttons: [{ text: "آره", style: Theme.Green }, { text: "نه", style: Theme.Purple }]
            onChosen: (index) => index === 0 ? page.panel.AskFeelingYesButtonClick() : page.panel.AskFeelingNoButtonClick()
        }
    }
    Question {
        objectName: "moveToMarket"
        visible: page.panel.isInviting
        onPassed: page.panel.MoveToMarketBackgroundButtonClick()
        dialog {
            art: "currency/star"
            title: "چه خوب!"
            message: "در فروشگاه به ما ستاره می‌دهی؟"
            buttons: [{ text: "حتماً", style: Theme.Green }, { text: "بعداً", style: Theme.Purple }, { text: "نه", style: Theme.Red }]
            onChosen: (index) => [page.panel.MoveToMarketYesButtonClick, page.panel.MoveToMarketLaterButtonClick,
                                  page.panel.MoveToMarketNoButtonClick][index]()
        }
    }
}

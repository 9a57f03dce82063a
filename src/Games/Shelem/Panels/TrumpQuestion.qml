import QtQuick
import Velk.App
import Velk.Kit
import Velk.Shelem

//! The king has led a joker: which suit becomes trump?
Item {
    id: question

    required property ShelemUISetHokme trump

    visible: trump.choosing
    width: 1080
    height: 1920

    // The felt without what lies on it
    Surface {
        x: 222
        y: 452
        width: 636
        height: 740
        radius: Theme.dialogRadius
        color: "#F0553894"
        MouseArea { anchors.fill: parent }
    }
    Item {
        x: 240
        y: 476
        width: 600
        height: 700
        scale: question.trump.choiceSize

        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            text: "حکم چیست؟"
            color: Theme.ivory
        }
        Grid {
            y: 130
            columns: 2
            spacing: 20
            layoutDirection: Qt.RightToLeft
            TrumpChoice { objectName: "spades"; width: 290; height: 252; mark: "spades"; name: "پیک"; onClicked: question.trump.PickHokme(3) }
            TrumpChoice { objectName: "hearts"; width: 290; height: 252; mark: "hearts"; name: "دل"; onClicked: question.trump.PickHokme(0) }
            TrumpChoice { objectName: "clubs"; width: 290; height: 252; mark: "clubs"; name: "گشنیز"; onClicked: question.trump.PickHokme(1) }
            TrumpChoice { objectName: "diamonds"; width: 290; height: 252; mark: "diamonds"; name: "خشت"; onClicked: question.trump.PickHokme(2) }
        }
    }
}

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

    // The felt without what lies on it, down to the crown
    Surface {
        x: 222
        y: 706
        width: 636
        height: 486
        radius: Theme.dialogRadius
        color: "#F0553894"
        MouseArea { anchors.fill: parent }
    }
    Item {
        x: 240
        y: 720
        width: 600
        height: 450
        scale: question.trump.choiceSize

        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            text: "حکم چیست؟"
            color: Theme.ivory
        }
        Grid {
            y: 104
            columns: 2
            spacing: 20
            layoutDirection: Qt.RightToLeft
            TrumpChoice { objectName: "spades"; width: 290; height: 156; mark: "spades"; name: "پیک"; wide: true; onClicked: question.trump.PickHokme(3) }
            TrumpChoice { objectName: "hearts"; width: 290; height: 156; mark: "hearts"; name: "دل"; wide: true; onClicked: question.trump.PickHokme(0) }
            TrumpChoice { objectName: "clubs"; width: 290; height: 156; mark: "clubs"; name: "گشنیز"; wide: true; onClicked: question.trump.PickHokme(1) }
            TrumpChoice { objectName: "diamonds"; width: 290; height: 156; mark: "diamonds"; name: "خشت"; wide: true; onClicked: question.trump.PickHokme(2) }
        }
    }
}

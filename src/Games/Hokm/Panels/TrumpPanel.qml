import QtQuick
import Velk.App
import Velk.Hokm
import Velk.Host
import Velk.Kit

//! Between two rounds: the king names the trump, the others see how the teams stand. Its component is written into
//! it.
SceneObject {
    id: panel

    required property HokmeManager table
    required property HokmeWaittingForPickHokme waiting

    objectName: "TrumpPanel"
    active: false
    width: 1080
    height: 1920

    Item {
        visible: panel.waiting.choosing
        anchors.fill: parent

        // The felt itself, without what lies on it
        Surface {
            x: 196
            y: 706
            width: 688
            height: 530
            radius: 60
            topColor: "#186C6F"
            color: "#1C7E82"
        }
        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            y: 470
            text: "حکم چیست؟"
            color: Theme.ivory
        }
        ProgressBar {
            visible: panel.waiting.time >= 0
            anchors.horizontalCenter: parent.horizontalCenter
            y: 582
            width: 420
            height: 36
            value: panel.waiting.time
            fillColor: Theme.pistachio
        }
        Grid {
            x: 220
            y: 722
            columns: 2
            spacing: 20
            layoutDirection: Qt.RightToLeft
            TrumpChoice { objectName: "trump0"; width: 310; height: 152; mark: "spades"; name: "پیک"; wide: true; onClicked: panel.table.NormalHokm(0) }
            TrumpChoice { objectName: "trump3"; width: 310; height: 152; mark: "hearts"; name: "دل"; wide: true; onClicked: panel.table.NormalHokm(3) }
            TrumpChoice { objectName: "trump2"; width: 310; height: 152; mark: "clubs"; name: "گشنیز"; wide: true; onClicked: panel.table.NormalHokm(2) }
            TrumpChoice { objectName: "trump1"; width: 310; height: 152; mark: "diamonds"; name: "خشت"; wide: true; onClicked: panel.table.NormalHokm(1) }
            TrumpChoice { objectName: "saras"; width: 310; height: 152; mark: "saras"; name: "سَرَس"; wide: true; onClicked: panel.table.Saras() }
            TrumpChoice { objectName: "naras"; width: 310; height: 152; mark: "naras"; name: "نَرَس"; wide: true; onClicked: panel.table.Naras() }
        }
    }
    Surface {
        visible: !panel.waiting.choosing
        x: 60
        y: 410
        width: 960
        height: panel.waiting.openedByUser ? 1010 : 856
        radius: Theme.dialogRadius
        topColor: Theme.night600
        color: Theme.night800
        edge: 14
        edgeColor: Theme.night950
        border: 4
        borderColor: Theme.night500
        elevation: 3

        MouseArea { anchors.fill: parent }
        Heading {
            anchors.horizontalCenter: parent.horizontalCenter
            width: 880
            y: 40
            text: panel.waiting.openedByUser ? "امتیازها" : panel.waiting.kingName ? panel.waiting.kingName + " حکم را انتخاب می‌کند" : "حاکم حکم را انتخاب می‌کند"
            size: 46
            color: Theme.ivory
            horizontalAlignment: Text.AlignHCenter
        }
        TeamCard {
            x: 498
            y: 158
            table: panel.table
            name: panel.table.isViewer ? "تیم ۱" : "ما"
            ink: Theme.turquoise
            deep: Theme.turquoiseDeep
            places: [0, 2]
            king: panel.waiting.king
            rounds: panel.waiting.ownRounds
            tricks: panel.waiting.ownTricks
            gain: panel.waiting.ownGain
        }
        TeamCard {
            x: 34
            y: 158
            table: panel.table
            name: panel.table.isViewer ? "تیم ۲" : "آن‌ها"
            ink: "#F0516A"
            deep: Theme.pomegranateDeep
            places: [1, 3]
            king: panel.waiting.king
            rounds: panel.waiting.otherRounds
            tricks: panel.waiting.otherTricks
            gain: panel.waiting.otherGain
        }
        Button {
            objectName: "closeScores"
            visible: panel.waiting.openedByUser
            anchors.horizontalCenter: parent.horizontalCenter
            y: 830
            width: 500
            height: 128
            style: Theme.Green
            text: "باشه"
            onClicked: panel.waiting.ExitPanel()
        }
    }
}

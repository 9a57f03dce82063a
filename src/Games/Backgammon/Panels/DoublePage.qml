import QtQuick
import Velk.App
import Velk.Backgammon

//! Offering and answering a double.
Item {
    id: page

    required property BackgamonDouve cube

    anchors.fill: parent
    visible: cube.offerShown || cube.questionShown

    Rectangle {
        anchors.fill: parent
        color: Theme.scrim
    }
    MouseArea { anchors.fill: parent }
    Loader {
        active: page.visible
        anchors.fill: parent
        sourceComponent: Item {
            DialogFrame {
                readonly property bool isAsked: page.cube.questionShown
                anchors.centerIn: parent
                art: "backgammon/cube-" + Math.min(64, page.cube.proposed)
                title: Theme.persianNumbers("×" + page.cube.proposed)
                message: isAsked ? "حریف پیشنهاد دوبل داده است. قبول می‌کنی؟" : page.cube.isWaiting ? "در انتظار پاسخ حریف..." : "ارزش این دور دو برابر شود؟"
                buttons: isAsked ? [{ text: "قبول", style: Theme.Green }, { text: "رد", style: Theme.Red }]
                                 : page.cube.isWaiting ? [] : [{ text: "دوبل", style: Theme.Green }, { text: "انصراف", style: Theme.Purple }]
                onChosen: index => {
                    if (isAsked)
                        index === 0 ? page.cube.AcceptDouve() : page.cube.RejectDouve();
                    else
                        index === 0 ? page.cube.SendDouve() : page.cube.CancelDouve();
                }
            }
        }
    }
}

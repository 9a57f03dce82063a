import QtQuick
import Velk.App
import Velk.Host

//! Takes the place of the lobby when the app cannot start.
ScreenCanvas {
    order: 1000

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    DialogFrame {
        anchors.centerIn: parent
        title: "برنامه باز نشد"
        message: "بخشی از برنامه آماده نشد. لطفاً آن را ببند و دوباره باز کن. اگر باز هم همین صفحه را دیدی، برنامه را دوباره نصب کن."
        buttons: [{ text: "خروج", style: Theme.Red }]
        onChosen: Qt.quit()
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Support

//! How a report ended, over its sheet.
Item {
    id: popUp

    required property ReportBugPanel panel
    readonly property bool failed: panel.popUp === ReportBugPanel.FailPopUp

    TouchBlocker { anchors.fill: parent }
    Rectangle { anchors.fill: parent; color: Theme.night950; opacity: 0.7 }
    DialogFrame {
        anchors.centerIn: parent
        title: "گزارش مشکل"
        message: popUp.failed ? "ارسال گزارش شما با مشکل مواجه شد !" : "گزارش شما با موفقیت ارسال شد !"
        buttons: [
            { text: popUp.failed ? "دوباره" : "باشه", style: Theme.Green },
            { text: "پشتیبانی", style: Theme.Blue },
            { text: "بستن" }
        ]
        onChosen: index => popUp.failed && index === 0 ? popUp.panel.retry() : popUp.panel.closePopUp()
    }
}

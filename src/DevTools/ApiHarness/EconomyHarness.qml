import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Calls the routes of coin mining, the daily calendar and the invitations; the log below shows every answer.
SceneObject {
    id: page

    anchors.fill: parent

    CoinMiningApiTester { id: mining }
    DailyCalendarApiTester { id: calendar }
    DailyCalendarManager { id: persianCalendar }
    ReferralApiTester { id: referral }

    Segments {
        id: choice
        anchors { left: parent.left; right: parent.right; leftMargin: Theme.margin; rightMargin: Theme.margin }
        options: ["Mining", "Calendar", "تقویم", "Invitations"]
        onSelected: index => currentIndex = index
    }
    Item {
        anchors { left: parent.left; right: parent.right; top: choice.bottom; bottom: log.top }
        Loader {
            anchors.fill: parent
            // A page for each: the settings of one are no business of the next
            sourceComponent: [miningPage, calendarPage, persianPage, referralPage][choice.currentIndex]
        }
        Component { id: miningPage; HarnessPage { harness: mining } }
        Component { id: calendarPage; HarnessPage { harness: calendar } }
        Component { id: persianPage; HarnessPage { harness: persianCalendar } }
        Component { id: referralPage; HarnessPage { harness: referral } }
    }
    LogView {
        id: log
        height: parent.height * 0.4
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin }
    }
}

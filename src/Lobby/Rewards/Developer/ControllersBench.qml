import QtQuick
import Velk.App
import Velk.Host
import Velk.Rewards

//! For developers: the calendar and the mine without a page of their own, and what they tell.
SceneObject {
    id: bench

    anchors.fill: parent

    function tell(text: string) { events.text = text + "\n" + events.text.split("\n").slice(0, 11).join("\n") }

    // Signals that begin with a capital have no handlers in QML
    function listen(controller: var, name: string, show: var) {
        controller.OnStateLoaded.connect(state => { show(state); bench.tell(name + " loaded") });
        controller.OnClaimSucceeded.connect(state => { show(state); bench.tell(name + " claimed") });
        controller.OnFeatureUnavailable.connect(() => bench.tell(name + " unavailable"));
        controller.OnError.connect((code, message) => bench.tell(name + " " + code + ": " + message));
    }

    component Desk: Glass {
        id: desk

        required property string title
        property string facts
        readonly property alias button: claim
        readonly property alias unavailable: unavailable
        readonly property alias loading: loading

        signal claimed

        width: parent.width
        height: 300

        Heading { id: name; anchors { right: parent.right; top: parent.top; margins: 32 } text: desk.title; size: Theme.sectionSize; color: Theme.ivory }
        Label { anchors { right: parent.right; top: name.bottom; margins: 32; topMargin: 8 } text: desk.facts; color: Theme.lilac }
        Button {
            id: claim
            objectName: "claim " + desk.title
            anchors { left: parent.left; bottom: parent.bottom; margins: 32 }
            enabled: false
            text: "Claim"
            onClicked: desk.claimed()
        }
        SceneObject {
            id: loading
            active: false
            anchors { right: parent.right; bottom: parent.bottom; margins: 32 }
            width: 300
            height: 60
            Label { anchors.right: parent.right; text: "loading"; color: Theme.saffronLight }
        }
        SceneObject {
            id: unavailable
            active: false
            anchors { right: parent.right; bottom: parent.bottom; margins: 32; bottomMargin: 90 }
            width: 300
            height: 60
            Label { anchors.right: parent.right; text: "not set up"; color: Theme.rose }
        }
    }

    DailyCalendarController {
        claimButton: calendar.button
        unavailablePanel: calendar.unavailable
        loadingPanel: calendar.loading
        id: calendarController
        Component.onCompleted: bench.listen(calendarController, "calendar", state => calendar.facts = "day " + state.currentDay)
    }
    CoinMiningController {
        id: mineController
        claimButton: mine.button
        unavailablePanel: mine.unavailable
        loadingPanel: mine.loading
        Component.onCompleted: bench.listen(mineController, "mine", state => mine.facts = state.currentCoins + " / " + state.cap)
    }
    RewardAids { id: aids }
    Column {
        anchors { fill: parent; margins: Theme.margin }
        spacing: Theme.gutter
        Desk { id: calendar; title: "Calendar"; onClaimed: calendarController.claim() }
        Desk { id: mine; title: "Mine"; onClaimed: mineController.claim() }
        Button { objectName: "bannerAd"; width: parent.width; style: Theme.Night; text: "Banner ad"; onClicked: aids.showBanner() }
        Button { width: parent.width; style: Theme.Night; text: "Refresh the gift's badge"; onClicked: aids.refreshBadge() }
        Label { id: events; objectName: "events"; width: parent.width; color: Theme.ivory; verticalAlignment: Text.AlignTop }
    }
}

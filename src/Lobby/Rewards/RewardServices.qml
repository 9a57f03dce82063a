import QtQuick
import Velk.App
import Velk.Host
import Velk.Rewards

//! Rewarded videos, for as long as the app lives.
SceneObject {
    anchors.fill: parent

    TestAdNetwork { id: testAds }
    AdNetworkManager { network: testAds }
    ScreenCanvas {
        Loader {
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin }
            active: testAds.hasBanner
            sourceComponent: Button {
                objectName: "testBanner"
                style: Theme.Night
                icon: "ui/close"
                text: "تبلیغ آزمایشی"
                onClicked: testAds.hasBanner = false
            }
        }
        Loader {
            anchors.fill: parent
            active: testAds.isOpen
            sourceComponent: TestAd { ads: testAds }
        }
    }
}

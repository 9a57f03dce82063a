import QtQuick
import Velk.Host
import Velk.Rewards

//! Rewarded videos, for as long as the app lives.
SceneObject {
    anchors.fill: parent

    TestAdNetwork { id: testAds }
    AdNetworkManager {
        network: testAds
        appId: "00000000-0000-0000-0000-000000000001"
        placementId: "00000000-0000-0000-0000-000000000002"
    }
    ScreenCanvas {
        Loader {
            anchors.fill: parent
            active: testAds.isOpen
            sourceComponent: TestAd { ads: testAds }
        }
    }
}

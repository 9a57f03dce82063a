import QtQuick
import Velk.App
import Velk.Host
import Velk.Invites

SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("ReferralCodePage")
        panel: UserProfileReferralCodePanel { typePanel: PanelType.PanelProfileReferralCode208 }
    }
}

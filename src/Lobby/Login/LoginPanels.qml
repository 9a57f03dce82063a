import QtQuick
import Velk.App
import Velk.Host
import Velk.Login

//! Ways to sign in.
SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("FirstLogin")
        panel: PanelFirstPanel { typePanel: PanelType.PanelLogin11 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("CodeRequest")
        panel: OtpPanel { typePanel: PanelType.PanelGetOtpCode12 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("CodeEntry")
        panel: VerifyOtpCode { typePanel: PanelType.PanelVerifyOtp14 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("GuestLogin")
        panel: PanelGuest { typePanel: PanelType.PanelGuest15 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Privacy")
        panel: PanelPrivacyAndSecurity { typePanel: PanelType.PanelPrivacyAndSecurity13 }
    }
}

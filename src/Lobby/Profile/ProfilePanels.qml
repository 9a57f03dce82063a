import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! The signed-in user's own pages. The later ones open above the earlier.
SceneObject {
    anchors.fill: parent

    LobbyPanel {
        view: Qt.resolvedUrl("ProfilePage")
        panel: UserProfilePanel { typePanel: PanelType.PanelUserProfile200 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("ProfileEditPage")
        panel: UserProfileEditPanel { typePanel: PanelType.PanelUserProfileEdit201 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("FirstProfilePage")
        panel: UserProfileFirstUpdatePanel {
            typePanel: PanelType.PanelProfileFirstUpdate207
            pictures: [1, 2, 4, 3, 6].map(number => "staticimage/avatars/avatar-0" + number + ".png")
        }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("UsernamePage")
        panel: UserProfileUpdateUsernamePanel { typePanel: PanelType.PanelProfileUpdateUsername204 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("ContactPage")
        panel: UserProfileUpdatePhoneNumberPanel { typePanel: PanelType.PanelProfileUpdatePhoneNumber205 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("ContactPage")
        panel: UserProfileUpdateEmailPanel { typePanel: PanelType.PanelProfileUpdateEmail206 }
    }
    LobbyPanel {
        id: pictures
        view: Qt.resolvedUrl("PicturesPage")
        panel: UserProfilePicChoicePanel { typePanel: PanelType.PanelUserProfilePicChoice203 }

        ProfilePicturesController { id: gallery }
        ProfilePicturesListView {
            objectName: "gallery"
            controller: gallery
        }
    }
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Support

//! The pages of the support.
SceneObject {
    anchors.fill: parent

    PostCommentTemplate {
        form: Component { PostComment {} }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Tickets/TicketList")
        panel: PanelTicketList {}
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Tickets/NewTicket")
        panel: PanelCreateTicket { typePanel: PanelType.PanelCreateTicket }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Tickets/TicketTalk")
        panel: PanelTicketReply { typePanel: PanelType.PanelReplyTicket }
    }
    // The main menu and the side menu ask for it by keys of their own
    LobbyPanel {
        view: Qt.resolvedUrl("Contact/ContactPage")
        panel: ContactPanel { typePanel: PanelType.PanelContact22 }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Contact/ContactPage")
        panel: ContactPanel { typePanel: PanelType.PanelContact }
    }
    LobbyPanel {
        view: Qt.resolvedUrl("Chat/SupportChat")
        panel: GoftinoManager {
            typePanel: PanelType.Panel_Support
            chatscene: rows
        }

        ChatScene { id: rows }
    }
}

import QtQuick
import Velk.Chat
import Velk.Host

//! The page of a conversation, above the menu. Its view is made when the first one is opened.
SceneObject {
    objectName: "Conversation"
    anchors.fill: parent

    ChatPageController { id: chat }
    Loader {
        anchors.fill: parent
        visible: chat.open
        readonly property bool wanted: chat.open
        onWantedChanged: if (wanted && !item) setSource("Conversation.qml", { chat: chat })
    }
}

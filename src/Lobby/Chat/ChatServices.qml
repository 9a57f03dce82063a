import Velk.Chat
import Velk.Host

//! What others write reaches the chats, wherever the user is.
SceneObject {
    objectName: "Chat"

    SocketChatManager {}
}

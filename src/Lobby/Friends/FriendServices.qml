import Velk.Friends
import Velk.Host

//! What the whole app knows of friends, and the card of another player above everything.
SceneObject {
    objectName: "Friends"
    anchors.fill: parent

    FriendController {}
    MiniProfile {}
}

import Velk.Host
import Velk.Rooms

//! Takes who has gone elsewhere out of the room, also while a game is played.
SceneObject {
    objectName: "Rooms"

    RoomStay {}
}

import QtQuick
import Velk.App
import Velk.Rooms

//! One chair of a room: free, or taken by a person or a bot.
Surface {
    id: marker

    //! RoomItem.EmptySeat, IsSeat or BotSeat.
    required property int seat

    width: 56
    height: 56
    radius: 28
    color: seat === RoomItem.IsSeat ? Theme.turquoiseDeep : seat === RoomItem.BotSeat ? Theme.violet : Theme.inkWash

    Picture {
        anchors.centerIn: parent
        width: 34
        height: 34
        source: marker.seat === RoomItem.BotSeat ? "ui/bot" : marker.seat === RoomItem.IsSeat ? "ui/profile" : "ui/plus"
        tint: marker.seat === RoomItem.EmptySeat ? Theme.inkSoft : "white"
    }
}

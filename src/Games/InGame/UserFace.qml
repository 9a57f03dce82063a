import QtQuick
import Velk.App

//! The portrait of somebody in the room, by id.
ProfileImage {
    property int userId
    property string avatarUrl

    height: width
    onUserIdChanged: BindUser(userId, avatarUrl)
    onAvatarUrlChanged: BindUser(userId, avatarUrl)
}

import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit

//! What somebody has just said, over the board.
SceneObject {
    id: item

    width: 760
    height: 84

    ChatInAllGames { id: notice }
    Surface {
        anchors.fill: parent
        radius: Theme.rowRadius
        color: notice.older ? Theme.night700 : Theme.night600
        edge: 8
        edgeColor: Theme.night900
        elevation: 2
    }
    UserFace {
        id: face
        width: 64
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
        user: notice.user
    }
    Label {
        anchors { left: parent.left; leftMargin: 24; right: face.left; rightMargin: 20; verticalCenter: face.verticalCenter }
        text: notice.body
        size: Theme.secondarySize
        color: Theme.ivory
    }
}

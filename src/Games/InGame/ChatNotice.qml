import QtQuick
import Velk.App
import Velk.Host
import Velk.Kit

//! What somebody has just said, over the board.
SceneObject {
    id: item

    width: 760
    height: 136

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
        width: 80
        anchors { right: parent.right; rightMargin: 20; verticalCenter: parent.verticalCenter; verticalCenterOffset: -4 }
        user: notice.user
    }
    Label {
        anchors { left: parent.left; right: face.left; margins: 20 }
        y: 10
        text: notice.userName
        size: Theme.captionSize
        bold: true
        color: Theme.lilac
    }
    Label {
        anchors { left: parent.left; right: face.left; margins: 20 }
        y: 56
        text: notice.body
        size: Theme.secondarySize
        color: Theme.ivory
    }
}

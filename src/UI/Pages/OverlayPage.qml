import QtQuick
import Velk.App
import Velk.Host

//! A full page over the one below, with a title and a way back.
SceneObject {
    id: page

    property string title
    default property alias content: body.data

    signal closed

    anchors.fill: parent

    MouseArea { anchors.fill: parent }
    Ground { anchors.fill: parent }
    Header {
        id: header
        title: page.title
        onBack: page.closed()
    }
    // Components among the content are shown and hidden with the page
    SceneObject {
        id: body
        anchors { left: parent.left; right: parent.right; top: header.bottom; bottom: parent.bottom }
    }
}

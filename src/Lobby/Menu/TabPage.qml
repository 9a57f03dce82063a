import QtQuick
import Velk.App
import Velk.Host

//! A page of a tab. It is active for as long as any of it can be seen.
SceneObject {
    id: page

    default property alias content: body.data

    active: false
    width: parent.width
    height: parent.height

    function leave(distance: real) {
        arrival.stop();
        departure.distance = distance;
        departure.restart();
    }
    function enter(from: real) {
        departure.stop();
        x = from;
        body.opacity = 0;
        active = true;
        arrival.restart();
    }

    Item {
        id: body
        anchors.fill: parent
    }
    ParallelAnimation {
        id: departure
        property real distance
        NumberAnimation { target: body; property: "opacity"; to: 0; duration: Theme.tabTime / 2 }
        NumberAnimation { target: page; property: "x"; to: departure.distance; duration: Theme.tabTime; easing.type: Easing.InOutCubic }
        onFinished: {
            page.active = false;
            body.opacity = 1;
        }
    }
    ParallelAnimation {
        id: arrival
        NumberAnimation { target: page; property: "x"; to: 0; duration: Theme.tabTime; easing.type: Easing.InOutCubic }
        SequentialAnimation {
            PauseAnimation { duration: Theme.tabTime * 0.4 }
            NumberAnimation { target: body; property: "opacity"; to: 1; duration: Theme.tabTime * 0.6 }
        }
    }
}

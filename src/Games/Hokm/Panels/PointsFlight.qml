import QtQuick
import Velk.App
import Velk.Hokm

//! Points just won: they pop up in the middle of the table and fly to the winner's score.
NumberLabel {
    id: points

    required property HokmeResetRoundPanel gain
    property bool ownTeam: true

    objectName: "wonPoints"
    x: 540 - width / 2
    value: ""
    size: 150
    color: Theme.saffronLight
    opacity: 0

    Connections {
        target: points.gain
        function onWon(ownTeam, won) {
            points.ownTeam = ownTeam;
            points.value = "+" + won;
            flight.restart();
        }
    }
    SequentialAnimation {
        id: flight
        PropertyAction { target: points; property: "opacity"; value: 1 }
        PropertyAction { target: points; property: "y"; value: 720 }
        NumberAnimation { target: points; property: "scale"; from: 0; to: 1; duration: 300; easing.type: Easing.OutBack }
        NumberAnimation { target: points; property: "scale"; to: 1; duration: 500 }
        ParallelAnimation {
            NumberAnimation { target: points; property: "x"; from: 540 - points.width / 2; to: (points.ownTeam ? 640 : 440) - points.width / 2; duration: 500; easing.type: Easing.InOutCubic }
            NumberAnimation { target: points; property: "y"; to: 0; duration: 500; easing.type: Easing.InOutCubic }
            NumberAnimation { target: points; property: "scale"; to: 0.4; duration: 500 }
        }
        PropertyAction { target: points; property: "opacity"; value: 0 }
    }
}

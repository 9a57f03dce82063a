import QtQuick
import Velk.Host
import Velk.Support

//! The line to the support, and the report of a problem, which also opens over a game.
SceneObject {
    objectName: "Support"
    anchors.fill: parent

    SceneObject {
        GoftinoNetwork {}
    }
    SceneObject {
        z: -1 // above all scenes, and below the popups that lie there too
        anchors.fill: parent

        ReportBugPanel { id: report }
        ScreenCanvas {
            Loader {
                anchors.fill: parent
                readonly property bool wanted: report.isOpen
                onWantedChanged: if (wanted && !item) setSource(Qt.resolvedUrl("Reports/ReportBug.qml"), { panel: report })
            }
            Loader {
                anchors.fill: parent
                active: report.isOpen && report.popUp !== ReportBugPanel.NoPopUp
                sourceComponent: ReportPopUp { panel: report }
            }
        }
    }
}

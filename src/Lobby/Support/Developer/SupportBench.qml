import QtQuick
import Velk.App
import Velk.Host
import Velk.Support

//! For developers: what the support has and no page of the users shows.
SceneObject {
    id: bench

    signal movedOn

    function showReport(popUp: int) {
        reports.reportPanelBug.popUp = popUp
        reports.ShowPanel()
        movedOn()
    }

    component Action: Button {
        objectName: text
        width: parent.width
        style: Theme.Night
    }

    ReportBugPanelManager { id: reports }
    PanelHelpAndSupport { id: help }
    Column {
        anchors { fill: parent; margins: Theme.margin }
        spacing: Theme.gutter
        Action { text: "Report, as it was left"; onClicked: bench.showReport(ReportBugPanel.NoPopUp) }
        Action { text: "Report was sent"; onClicked: bench.showReport(ReportBugPanel.SuccessPopUp) }
        Action { text: "Report failed"; onClicked: bench.showReport(ReportBugPanel.FailPopUp) }
        Action { text: "Ask by e-mail"; onClicked: help.AskQuestion() }
    }
}

import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! Calls the routes of coin mining, the daily calendar and the invitations; the log below shows every answer.
SceneObject {
    id: page

    anchors.fill: parent

    CoinMiningApiTester { id: mining }
    DailyCalendarApiTester { id: calendar }
    DailyCalendarManager { id: persianCalendar }
    ReferralApiTester { id: referral }

    Flickable {
        id: tests
        anchors { left: parent.left; right: parent.right; top: parent.top; bottom: log.top; margins: Theme.margin; topMargin: 0 }
        contentHeight: all.height
        clip: true

        Column {
            id: all
            width: parent.width
            spacing: 16
            Repeater {
                model: [
                    { name: "Coin mining", tester: mining },
                    { name: "Daily calendar", tester: calendar },
                    { name: "Daily calendar, in Persian", tester: persianCalendar },
                    { name: "Invitations", tester: referral }
                ]
                delegate: Column {
                    id: group

                    required property var modelData

                    width: all.width
                    spacing: 16
                    Label {
                        text: group.modelData.name
                        size: Theme.sectionSize
                        bold: true
                        color: Theme.ivory
                    }
                    Flow {
                        width: parent.width
                        spacing: 16
                        Repeater {
                            model: group.modelData.tester.commands
                            delegate: Button {
                                required property string modelData
                                objectName: modelData
                                height: 96
                                size: 30
                                style: Theme.Night
                                text: modelData
                                onClicked: group.modelData.tester.run(modelData)
                            }
                        }
                    }
                }
            }
            InputField {
                objectName: "applyCode"
                width: parent.width
                placeholder: "Code to apply"
                onTextChanged: referral.applyCode = text
            }
        }
    }
    LogView {
        id: log
        height: parent.height * 0.36
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: Theme.margin }
    }
}

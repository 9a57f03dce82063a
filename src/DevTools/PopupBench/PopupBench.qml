import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! The popup bench: every test and suite as a button, and what came out of them.
SceneObject {
    id: page

    anchors.fill: parent

    PopupTestManager {
        id: bench
        testBannerImage: "games/hokm"
    }

    Column {
        id: top
        x: Theme.margin
        width: parent.width - 2 * x
        spacing: Theme.gutter

        Row {
            spacing: Theme.gutter
            Button {
                width: 380
                height: 128
                style: Theme.Green
                text: "Run all"
                onClicked: bench.run("RunAllTests")
            }
            Column {
                anchors.verticalCenter: parent.verticalCenter
                Label {
                    text: "Passed: " + bench.testsPassed
                    color: Theme.turquoiseLight
                    bold: true
                }
                Label {
                    text: "Failed: " + bench.testsFailed
                    color: bench.testsFailed > 0 ? Theme.rose : Theme.lilac
                    bold: true
                }
            }
        }
        Glass {
            width: parent.width
            height: 230
            ListView {
                anchors { fill: parent; margins: 24 }
                clip: true
                model: bench.results
                delegate: Label {
                    required property string modelData
                    width: ListView.view.width
                    text: modelData
                    size: Theme.captionSize
                    color: modelData.startsWith("✗") ? Theme.rose : Theme.ivory
                    horizontalAlignment: Text.AlignLeft
                }
            }
        }
    }
    Flickable {
        anchors { top: top.bottom; topMargin: Theme.gutter; left: top.left; right: top.right; bottom: parent.bottom }
        contentHeight: tests.height + 64
        clip: true

        Column {
            id: tests
            width: parent.width
            spacing: 16
            Repeater {
                model: bench.families
                delegate: Column {
                    id: family

                    required property var modelData

                    width: parent.width
                    spacing: 16
                    Label {
                        text: family.modelData.name
                        size: Theme.sectionSize
                        bold: true
                        color: Theme.ivory
                    }
                    Flow {
                        width: parent.width
                        spacing: 16
                        Repeater {
                            model: family.modelData.tests
                            delegate: Button {
                                required property string modelData
                                objectName: modelData
                                height: 96
                                size: 30
                                style: Theme.Night
                                text: modelData.replace(/^Test/, "").replace(/([a-z0-9])([A-Z])|([a-z])([0-9])/g, "$1$3 $2$4")
                                onClicked: bench.run(modelData)
                            }
                        }
                    }
                }
            }
        }
    }
}

import QtQuick
import Velk.App
import Velk.DevTools
import Velk.Host

//! What frames the older pages, a user's card, and the choice of a date.
SceneObject {
    id: page

    //! A page of the lobby is shown now.
    signal movedOn

    Ground { anchors.fill: parent }
    TopPanelView {
        id: top
        title: "دوستان"
        panel.showSidePanel: PanelType.PanelMainMenu20
    }
    Flickable {
        anchors { fill: parent; topMargin: 200; bottomMargin: 240 }
        contentHeight: all.height
        clip: true
        Column {
            id: all
            x: Theme.margin
            width: page.width - 2 * Theme.margin
            spacing: 32

            Row {
                layoutDirection: Qt.RightToLeft
                anchors.right: parent.right
                spacing: 24
                Repeater {
                    model: [["خانه", "BasePanel"], ["دستاوردها", "Achivement"], ["دوربین", "Panel_GetCameraImage"]]
                    delegate: Button {
                        required property var modelData

                        objectName: "older " + modelData[1]
                        width: (all.width - 48) / 3
                        height: 112
                        text: modelData[0]
                        style: Theme.Night
                        onClicked: {
                            DeveloperLists.showPanel(modelData[1]);
                            page.movedOn();
                        }
                    }
                }
            }
            Repeater {
                model: 2
                delegate: UserInfoCard {
                    required property int index

                    width: parent.width
                    face.source: ["avatars/avatar-02", "avatars/avatar-01"][index]
                    Component.onCompleted: DeveloperLists.showPerson(info, index)
                }
            }
            Glass {
                width: parent.width
                height: 320
                Heading {
                    anchors { right: parent.right; rightMargin: 32 }
                    y: 24
                    text: "تاریخ تولد"
                    size: Theme.sectionSize
                    color: Theme.ivory
                }
                DatePicker {
                    id: birth
                    x: 24
                    y: 120
                    width: parent.width - 48
                }
                DatePickerDisplay { id: chosen; datePicker: birth.picker }
                NumberLabel {
                    anchors { right: parent.right; rightMargin: 32 }
                    y: 248
                    value: chosen.text ? chosen.text + "  —  " + birth.picker.GetAge() + " ساله" : "هنوز چیزی انتخاب نشده"
                    size: Theme.secondarySize
                    color: Theme.lilac
                }
            }
            Row {
                layoutDirection: Qt.RightToLeft
                anchors.right: parent.right
                spacing: 24
                Button { height: 112; text: "منوی کناری"; icon: "ui/menu"; onClicked: side.menu.ShowMenu() }
                Button { height: 112; text: "منوی پروفایل"; icon: "ui/profile"; style: Theme.Blue; onClicked: profile.menu.ShowMenu() }
            }
        }
    }
    BottomPanelView { currentIndex: -1; onMovedOn: page.movedOn() }
    SideMainView { id: side }
    SideProfileView { id: profile }
}

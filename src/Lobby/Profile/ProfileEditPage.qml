import QtQuick
import Velk.App
import Velk.Profile

//! One's own profile as a form.
Item {
    id: page

    required property UserProfileEditPanel panel

    component Caption: Label { anchors { right: parent.right; rightMargin: 16 } size: Theme.captionSize; color: Theme.inkSoft; bold: true }
    component Field: Surface {
        height: 112
        width: (form.width - 24) / 2
        radius: Theme.inputRadius
        color: Theme.ivory
        border: 5
        borderColor: Theme.ivoryShade
        signal clicked
        Touch { onClicked: parent.clicked() }
    }
    //! An address: touching it leads to where it is proved.
    component Contact: Field {
        property string icon
        property string value
        property string missing
        Picture { id: symbol; width: 48; height: 48; anchors { right: parent.right; rightMargin: 26; verticalCenter: parent.verticalCenter } source: parent.icon; tint: parent.value ? Theme.turquoiseDeep : Theme.inkSoft }
        Label {
            anchors { right: symbol.left; left: parent.left; rightMargin: 18; leftMargin: 70; verticalCenter: parent.verticalCenter }
            text: parent.value ? "\u200E" + parent.value : parent.missing
            size: Theme.secondarySize
            color: parent.value ? Theme.ink : Theme.inkSoft
        }
        Picture { width: 36; height: 36; x: 24; anchors.verticalCenter: parent.verticalCenter; source: parent.value ? "ui/edit" : "ui/plus"; tint: Theme.inkSoft }
    }
    component Choice: Field {
        property string text
        property int value
        readonly property bool chosen: page.panel.gender === value
        objectName: "gender" + value
        color: chosen ? Theme.own : Theme.ivory
        topColor: chosen ? Theme.ownTop : Theme.ivory
        border: chosen ? 0 : 5
        edge: chosen ? 9 : 0
        edgeColor: Theme.ownEdge
        onClicked: page.panel.chooseGender(value)
        Heading { anchors { centerIn: parent; verticalCenterOffset: parent.chosen ? -4 : 0 } text: parent.text; size: Theme.buttonSizeMedium; color: parent.chosen ? "white" : Theme.inkSoft }
    }

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    Flickable {
        id: view
        anchors { fill: parent; topMargin: 160; bottomMargin: 204 + Qt.inputMethod.keyboardRectangle.height }
        contentHeight: card.y + card.height + 24
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        onVisibleChanged: if (visible) contentY = 0

        IvoryCard {
            id: card
            x: Theme.margin
            y: 136
            width: parent.width - 2 * Theme.margin
            height: form.y + form.height + 56
            patterned: true
            Column {
                id: form
                x: 40
                y: 140
                width: parent.width - 80
                spacing: 32

                Item {
                    objectName: "copyUsername"
                    visible: page.panel.username
                    width: parent.width
                    height: 60
                    Touch { onClicked: page.panel.UsernameButtonClick() }
                    Row {
                        anchors.centerIn: parent
                        layoutDirection: Qt.RightToLeft
                        spacing: 14
                        Label { text: "\u200E@" + page.panel.username; bold: true; color: Theme.turquoiseDeep }
                        Picture { width: 42; height: 42; anchors.verticalCenter: parent.verticalCenter; source: "ui/copy"; tint: Theme.turquoiseDeep }
                    }
                }
                Column {
                    width: parent.width
                    Caption { text: "نام" }
                    InputField {
                        objectName: "profileName"
                        width: parent.width
                        text: page.panel.name
                        input.maximumLength: TextLength.Name
                        input.font: Theme.bodyFont(Theme.bodySize, true)
                        input.onTextEdited: page.panel.name = text
                        input.onEditingFinished: page.panel.NameInputFieldChanged()
                    }
                }
                Column {
                    width: parent.width
                    Caption { text: "درباره‌ی من" }
                    TextField {
                        objectName: "profileBio"
                        width: parent.width
                        text: page.panel.bio
                        placeholder: "چند کلمه درباره‌ی خودت"
                        maximumLength: TextLength.Bio
                        input.onTextChanged: if (input.activeFocus) page.panel.bio = text
                        input.onActiveFocusChanged: if (!input.activeFocus) page.panel.BioInputFieldChanged()
                    }
                }
                Column {
                    width: parent.width
                    Caption { text: "تاریخ تولد" }
                    DatePicker {
                        width: parent.width
                        Component.onCompleted: {
                            page.panel.datePicker = picker;
                            page.panel.refill();
                        }
                    }
                }
                Row {
                    layoutDirection: Qt.RightToLeft
                    spacing: 24
                    Choice { text: "مرد"; value: 1 }
                    Choice { text: "زن"; value: 2 }
                }
                Row {
                    layoutDirection: Qt.RightToLeft
                    spacing: 24
                    Contact { objectName: "editPhone"; icon: "ui/phone"; value: page.panel.phone; missing: "شماره‌ی موبایل"; onClicked: page.panel.EditProfilePhoneNumberButtonClick() }
                    Contact { objectName: "editEmail"; icon: "ui/email"; value: page.panel.email; missing: "ایمیل"; onClicked: page.panel.EditProfileEmailButtonClick() }
                }
            }
        }
        Avatar {
            id: face
            width: 250
            anchors.horizontalCenter: parent.horizontalCenter
            y: 8
            user: page.panel.user
        }
        IconButton {
            objectName: "editPicture"
            anchors { horizontalCenter: face.right; horizontalCenterOffset: -30; verticalCenter: face.bottom; verticalCenterOffset: -48 }
            icon: "ui/edit"
            style: Theme.Blue
            onClicked: page.panel.EditProfileImageButtonClick()
        }
    }
    Header {
        title: "ویرایش پروفایل"
        onBack: page.panel.BackButtonClick()
    }
    Row {
        x: Theme.margin
        y: parent.height - height - 40
        layoutDirection: Qt.RightToLeft
        spacing: 24
        Button { objectName: "saveProfile"; width: page.width - 2 * Theme.margin - 344; height: 140; text: "ذخیره"; icon: "ui/check"; style: Theme.Green; enabled: !page.panel.busy; onClicked: page.panel.editProfileSaveButtonClick() }
        Button { width: 320; height: 140; text: "انصراف"; style: Theme.Purple; onClicked: page.panel.BackButtonClick() }
    }
}

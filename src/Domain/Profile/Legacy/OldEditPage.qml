import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! The older form of one's own profile.
Item {
    id: page

    required property PanelEditProfile panel

    component Entry: InputField { width: form.width }

    Ground { anchors.fill: parent }
    MouseArea { anchors.fill: parent }
    Flickable {
        anchors { fill: parent; topMargin: 160 }
        contentHeight: form.height + 48
        clip: true
        Column {
            id: form
            x: Theme.margin
            width: parent.width - 2 * Theme.margin
            spacing: 24
            Avatar { width: 200; anchors.horizontalCenter: parent.horizontalCenter; user: page.panel.user; Touch { onClicked: page.panel.OpenCamera() } }
            Entry { placeholder: "نام کاربری"; text: page.panel.username; input.onTextEdited: page.panel.username = text }
            Entry { placeholder: "نام"; text: page.panel.name; input.onTextEdited: page.panel.name = text }
            Entry { placeholder: "درباره‌ی من"; text: page.panel.description; input.onTextEdited: page.panel.description = text }
            Entry { placeholder: "شماره‌ی تلفن"; text: page.panel.phone; input.readOnly: true }
            Entry { placeholder: "ایمیل"; text: page.panel.email; input.readOnly: true }
            DropDownField { width: form.width; options: page.panel.genders; currentIndex: page.panel.gender; ControlEvents.onChanged: index => page.panel.gender = index }
            Row {
                layoutDirection: Qt.RightToLeft
                spacing: 20
                DropDownField { width: (form.width - 40) * 0.26; options: page.panel.days; currentIndex: page.panel.day; ControlEvents.onChanged: index => page.panel.day = index }
                DropDownField { width: (form.width - 40) * 0.42; options: page.panel.months; currentIndex: page.panel.month; ControlEvents.onChanged: index => page.panel.month = index }
                InputField { width: (form.width - 40) * 0.32; text: page.panel.year; input.inputMethodHints: Qt.ImhDigitsOnly; input.onTextEdited: page.panel.year = text }
            }
            Button { width: form.width; height: 140; text: "ذخیره"; style: Theme.Green; onClicked: page.panel.Save() }
        }
    }
    Header {
        title: "ویرایش پروفایل"
        onBack: page.panel.BackButtonClick()
    }
}

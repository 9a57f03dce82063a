import QtQuick
import Velk.App
import Velk.Host
import Velk.Profile

//! The older form of one's own profile.
Item {
    id: page

    required property PanelEditProfile panel

    component Entry: InputField { width: form.width }
    //! An address: fixed once it is proved.
    component Address: Row {
        property string value
        property string missing
        property int proof
        layoutDirection: Qt.RightToLeft
        spacing: 20
        InputField {
            width: form.width - (verify.visible ? verify.width + 20 : 0)
            placeholder: parent.missing
            text: parent.value
            input.readOnly: parent.value
        }
        Button {
            id: verify
            visible: !parent.value
            width: 240
            height: 112
            text: "تأیید"
            style: Theme.Blue
            onClicked: page.panel.Verify(parent.proof)
        }
    }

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
            ScoreTabel {
                anchors.horizontalCenter: parent.horizontalCenter
                txtCoin: page.panel.card.coin.text
                txtGem: page.panel.card.gem.text
                txtLevel: page.panel.card.star.text
                txtAge: page.panel.card.age.text
            }
            Entry { placeholder: "نام کاربری"; text: page.panel.username; input.onTextEdited: page.panel.username = text }
            Entry { placeholder: "نام"; text: page.panel.name; input.onTextEdited: page.panel.name = text }
            TextField { width: form.width; placeholder: "درباره‌ی من"; text: page.panel.description; input.onTextChanged: if (input.activeFocus) page.panel.description = text }
            Address { missing: "شماره‌ی موبایل"; value: page.panel.phone; proof: PanelType.PanelProfileUpdatePhoneNumber205 }
            Address { missing: "ایمیل"; value: page.panel.email; proof: PanelType.PanelProfileUpdateEmail206 }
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

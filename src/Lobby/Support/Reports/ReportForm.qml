import QtQuick
import Velk.App

//! What the user has to say, and how to reach them.
Item {
    id: form

    property alias description: words.text
    property alias contact: address.text
    property string question: "چه شد؟"
    property bool isSending: false
    property bool hasPrevious: true

    signal sent
    signal wentBack

    component Title: Label { anchors { right: parent.right; rightMargin: 56 } size: Theme.sectionSize; bold: true }

    Title { y: 20; text: form.question }
    TextField {
        id: words
        objectName: "reportText"
        x: 40
        y: 106
        width: parent.width - 80
        height: ask.y - y - 22
    }
    Title { id: ask; y: address.y - 86; text: "چطور خبرت کنیم؟" }
    InputField {
        id: address
        objectName: "reportContact"
        x: 40
        y: send.y - 160
        width: parent.width - 80
        placeholder: "تلفن یا ایمیل"
    }
    Button {
        id: send
        objectName: "sendReport"
        anchors { right: parent.right; rightMargin: 40; bottom: parent.bottom }
        width: form.hasPrevious ? parent.width - 408 : parent.width - 80
        height: 164
        style: Theme.Green
        icon: "ui/check"
        text: form.isSending ? "در حال ارسال…" : "ارسال"
        enabled: !form.isSending
        onClicked: form.sent()
    }
    Button {
        visible: form.hasPrevious
        objectName: "reportToCategories"
        x: 40
        anchors.bottom: parent.bottom
        width: 304
        height: 164
        style: Theme.Purple
        text: "قبلی"
        size: 46
        onClicked: form.wentBack()
    }
}

import QtQuick
import Velk.App
import Velk.Support

//! The form for a new letter to the support.
Item {
    id: page

    required property PanelCreateTicket panel

    component Title: Label { anchors { right: parent.right; rightMargin: 56 } size: Theme.sectionSize; bold: true }

    Ground { anchors.fill: parent }
    IvoryCard {
        x: Theme.margin
        y: 176
        width: parent.width - 2 * Theme.margin
        height: send.y - y - 32
        radius: Theme.dialogRadius
        edge: 14
        patterned: true

        Title { y: 22; text: "بخش" }
        DropDownField {
            objectName: "department"
            x: 40
            y: 106
            width: parent.width - 80
            options: page.panel.dropDownTicketGroup
            onCurrentIndexChanged: page.panel.group = currentIndex
        }
        Title { y: 234; text: "موضوع" }
        InputField {
            objectName: "subject"
            x: 40
            y: 318
            width: parent.width - 80
            text: page.panel.inputSubject
            input.maximumLength: TextLength.Letter
            onTextChanged: page.panel.inputSubject = text
        }
        Title { y: 446; text: "متن پیام" }
        TextField {
            objectName: "text"
            x: 40
            y: 530
            width: parent.width - 80
            height: parent.height - y - 60
            text: page.panel.inputText
            onTextChanged: page.panel.inputText = text
        }
    }
    Header {
        title: "تیکت تازه"
        onBack: page.panel.BackButtonClick()
    }
    Button {
        id: send
        objectName: "sendTicket"
        tapsOnce: true
        x: Theme.margin
        anchors { bottom: parent.bottom; bottomMargin: 64 }
        width: parent.width - 2 * Theme.margin
        height: 168
        style: Theme.Green
        text: "ارسال"
        enabled: !page.panel.isSending
        onClicked: page.panel.CreateTicket()
    }
}

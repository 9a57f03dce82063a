import QtQuick
import Velk.App
import Velk.Host
import Velk.Support

//! The comment form, and how its sending went.
SceneObject {
    id: page

    anchors.fill: parent

    PostCommentPanel { id: panel }
    BackHandler { order: -500; onBack: panel.close() }
    Sheet {
        objectName: "commentForm"
        bodyHeight: Math.min(1480, height - 120)
        onClosed: panel.close()
        Heading { anchors { right: parent.right; rightMargin: 56 } y: 48; text: "نظرت را بنویس"; size: 60 }
        ReportForm {
            anchors { fill: parent; topMargin: 160; bottomMargin: 60 }
            question: "چه چیزی را دوست نداشتی؟"
            hasPrevious: false
            isSending: panel.isSending
            onDescriptionChanged: panel.postCommentDescriptionInputField = description
            onContactChanged: panel.postCommentContactInputField = contact
            onSent: panel.PostCommentSendButtonClick()
        }
    }
    Scrim {
        visible: panel.outcome !== PostCommentPanel.Open
        DialogFrame {
            readonly property bool isSent: panel.outcome === PostCommentPanel.Sent
            anchors.centerIn: parent
            art: isSent ? "stickers/love" : "stickers/cry"
            title: isSent ? "ممنون!" : "فرستاده نشد"
            message: isSent ? "نظرت به دستمان رسید." : "اتصالت را بررسی کن و دوباره بفرست."
            buttons: isSent ? [{ text: "باشه", style: Theme.Green }]
                            : [{ text: "دوباره", style: Theme.Green }, { text: "بستن", style: Theme.Purple }]
            onChosen: index => !isSent && index === 0 ? panel.PostCommentSendButtonClick() : panel.close()
        }
    }
}

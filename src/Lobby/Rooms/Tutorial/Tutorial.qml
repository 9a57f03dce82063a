import QtQuick
import Velk.App
import Velk.Rooms

//! A game's tutorial, one page at a time: a drawing and a few sentences.
Item {
    id: book

    required property TutorialPanel panel

    component Turner: Block {
        id: turner

        property bool forward: false
        //! To the first or last page.
        property bool far: false
        property string description

        signal clicked

        Accessible.role: Accessible.Button
        Accessible.name: description
        width: far ? 128 : 196
        height: 136
        style: far ? Theme.Night : forward ? Theme.Green : Theme.Purple
        press: touch.pressed ? 1 : 0

        Touch { id: touch; onClicked: turner.clicked() }
        Row {
            anchors.horizontalCenter: parent.horizontalCenter
            y: turner.faceCenter - height / 2
            spacing: -26
            Repeater {
                model: turner.far ? 2 : 1
                delegate: Picture {
                    width: 60
                    height: 60
                    source: "ui/forward"
                    mirror: !turner.forward
                    tint: turner.textColor
                }
            }
        }
    }

    MouseArea { anchors.fill: parent }
    Ground { anchors.fill: parent }
    Header {
        id: header
        title: "آموزش " + book.panel.gameName
        onBack: book.panel.BackButtonClick()
    }
    IvoryCard {
        id: card
        anchors { left: parent.left; right: parent.right; top: header.bottom; bottom: turners.top; leftMargin: Theme.margin; rightMargin: Theme.margin; bottomMargin: 40 }
        patterned: true

        Surface {
            id: frame
            anchors { left: parent.left; right: parent.right; top: parent.top; bottom: title.top; margins: 28; bottomMargin: 32 }
            topColor: Theme.night600
            color: Theme.night800
            radius: 36
        }
        TutorialDrawing {
            id: drawing
            anchors { fill: frame; margins: 20 }
            radius: 24
            canvas: book.panel.page.canvas ?? [880, 1000]
            items: book.panel.page.items ?? []
        }
        Heading {
            id: title
            anchors { left: parent.left; right: parent.right; bottom: words.top; leftMargin: 48; rightMargin: 48; bottomMargin: 4 }
            text: book.panel.page.title ?? ""
            horizontalAlignment: Text.AlignHCenter
        }
        NumberLabel {
            id: words
            objectName: "words"
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: 56; rightMargin: 56; bottomMargin: 20 }
            // As high for short texts as for long ones, so that the drawing stays where it is. Tall phones are narrow
            // and need a line more
            height: 326 + Math.max(0, Math.min(100, book.height - 1920))
            value: book.panel.page.text ?? ""
            bold: false
            size: 42
            color: Theme.inkSoft
            horizontalAlignment: Text.AlignHCenter
            verticalAlignment: Text.AlignTop
            wrapMode: Text.Wrap
        }
    }
    // The book is read from the right: forward is to the left
    Item {
        id: turners

        readonly property bool atStart: book.panel.currentPage === 0
        readonly property bool atEnd: book.panel.currentPage >= book.panel.pageCount - 1

        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; leftMargin: Theme.margin; rightMargin: Theme.margin; bottomMargin: 48 }
        height: 136

        Turner {
            id: first
            objectName: "first"
            anchors.right: parent.right
            far: true
            enabled: !turners.atStart
            description: "صفحه‌ی اول"
            onClicked: book.panel.FirstButtonClick()
        }
        Turner {
            objectName: "previous"
            anchors { right: first.left; rightMargin: Theme.gutter }
            enabled: !turners.atStart
            description: "صفحه‌ی قبل"
            onClicked: book.panel.PrevButtonClick()
        }
        NumberLabel {
            objectName: "counter"
            anchors.centerIn: parent
            value: book.panel.tutorialPageCounter
            size: 48
            color: Theme.ivory
        }
        Turner {
            objectName: "next"
            anchors { left: last.right; leftMargin: Theme.gutter }
            forward: true
            enabled: !turners.atEnd
            description: "صفحه‌ی بعد"
            onClicked: book.panel.NextButtonClick()
        }
        Turner {
            id: last
            objectName: "last"
            anchors.left: parent.left
            far: true
            forward: true
            enabled: !turners.atEnd
            description: "صفحه‌ی آخر"
            onClicked: book.panel.LastButtonClick()
        }
    }
}

import QtQuick
import Velk.App

//! One answer to "what is the trump?".
Block {
    id: choice

    required property string mark
    required property string name
    property bool wide: false

    signal clicked

    style: Theme.Ivory
    press: touch.pressed ? 1 : 0

    Picture {
        width: choice.wide ? 92 : 140
        height: width
        x: choice.wide ? choice.width - width - 28 : (choice.width - width) / 2
        y: choice.wide ? choice.faceCenter - height / 2 : 20
        source: "suits/" + choice.mark
    }
    Heading {
        x: choice.wide ? 16 : 0
        width: choice.wide ? choice.width - 152 : choice.width
        y: choice.wide ? choice.faceCenter - height / 2 : 158
        text: choice.name
        size: Theme.sectionSize
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: Theme.captionSize
        horizontalAlignment: choice.wide ? Text.AlignRight : Text.AlignHCenter
    }
    MouseArea {
        id: touch
        anchors.fill: parent
        onClicked: choice.clicked()
    }
}

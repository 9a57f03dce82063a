import QtQuick
import Velk.App

//! In the middle of an older page that has nothing to list: a symbol and why.
Column {
    id: note

    required property string icon
    required property string text

    anchors.centerIn: parent
    width: parent.width - 2 * Theme.margin
    spacing: 32

    Picture { anchors.horizontalCenter: parent.horizontalCenter; width: 200; height: 200; source: note.icon; tint: Theme.lilac }
    Label { width: parent.width; text: note.text; color: Theme.lilac; wrapMode: Text.Wrap; horizontalAlignment: Text.AlignHCenter }
}

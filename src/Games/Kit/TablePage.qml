import QtQuick

//! The plane that a table is laid out on, 1080 x 1920 whatever the phone's shape: as large as fits, in the middle.
Item {
    anchors.centerIn: parent
    width: 1080
    height: 1920
    scale: parent ? Math.min(parent.width / width, parent.height / height) : 1
}

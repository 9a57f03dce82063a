import QtQuick

//! The plane that a table is laid out on: 1080 wide, and at least 1920 high. It is as large as fits, in the middle.
Item {
    //! On tall phones it has the whole height. Boards, whose pieces have fixed places, keep to 1920.
    property bool grows: true
    //! What a tall phone has beyond 1920.
    readonly property real more: height - 1920
    //! Beside a board, players and buttons are larger on tall phones. What is as wide as the board becomes higher: it is
    //! laid out that much narrower, and scaled.
    readonly property real growth: 1 + 0.15 * Math.max(0, Math.min(1, ((parent?.height ?? 0) / scale - 1920) / 400))

    anchors.centerIn: parent
    width: 1080
    height: parent && grows ? Math.max(1920, parent.height / scale) : 1920
    scale: parent ? Math.min(parent.width / width, parent.height / 1920) : 1
}

import QtQuick
import Velk.App

//! The plate at the lower end of a TablePage. It goes on to the edges of the screen, however that is shaped.
Surface {
    readonly property Item page: parent
    readonly property real screenWidth: page?.parent ? page.parent.width / page.scale : 1080
    readonly property real screenHeight: page?.parent ? page.parent.height / page.scale : 1920

    x: (1080 - screenWidth) / 2
    y: 1440
    width: screenWidth
    height: ((page?.height ?? 1920) + screenHeight) / 2 - y + radius
    radius: Theme.dialogRadius
    topColor: Theme.night700
    color: Theme.night900
    lip: 5
    edgeColor: Theme.night500
    elevation: 3
}

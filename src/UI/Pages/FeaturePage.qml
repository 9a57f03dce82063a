import QtQuick
import Velk.App

//! A place that another feature fills, see Feature::menuTab; until one does, what it will be.
Item {
    id: page

    required property string tab
    required property string icon
    required property string title
    //! What is new there, as far as the page tells in `unread`.
    readonly property int count: content.item?.unread ?? 0

    anchors.fill: parent

    Loader {
        anchors.fill: parent
        id: content
        source: FeatureTabs.page(page.tab)
    }
    ComingSoon {
        visible: content.source == ""
        anchors.fill: parent
        icon: page.icon
        title: page.title
    }
}

import QtQuick
import Velk.App

//! A place that another feature fills, see Feature::menuTab.
Item {
    required property string tab
    //! What is new there, as far as the page tells in `unread`.
    readonly property int count: content.item?.unread ?? 0

    anchors.fill: parent

    Loader {
        id: content
        anchors.fill: parent
        source: FeatureTabs.page(parent.tab)
    }
}

import QtQuick
import Velk.App
import Velk.DevTools

//! The conversations between the older bars.
OlderPage {
    id: page

    required property PanelChatRoom panel

    title: "گفتگوها"
    tab: 3

    FeaturePage { parent: page.body; tab: "conversations" }
}

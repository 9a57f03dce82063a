pragma Singleton

import QtQuick
import Velk.App

//! The colours of the seats of a board game.
QtObject {
    readonly property list<color> values: [Theme.pomegranate, Theme.sky, Theme.saffron, Theme.pistachio, Theme.violet, Theme.ivoryShade]
    //! Of words that stand on them.
    readonly property list<color> inks: ["white", "white", Theme.inkGold, Theme.ink, "white", Theme.ink]
    readonly property var names: ["red", "blue", "yellow", "green", "violet", "ivory"]
}

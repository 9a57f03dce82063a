import QtQuick
import Velk.App

//! The ivory card that carries what matters; its lower edge is part of the height.
Surface {
    //! Lays the star pattern over it, for large cards with little text.
    property bool patterned: false

    topColor: Theme.ivoryTop
    color: Theme.ivoryLow
    edge: 12
    edgeColor: Theme.ivoryEdge
    radius: Theme.cardRadius
    elevation: 2
    pattern: patterned ? Qt.rgba(Theme.saffronDeep.r, Theme.saffronDeep.g, Theme.saffronDeep.b, 0.1) : "transparent"
}

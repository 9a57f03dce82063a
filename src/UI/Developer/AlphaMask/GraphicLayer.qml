import QtQuick

//! For GraphicCopy: as the effect of an item's layer, it lies where that item would be drawn, and is empty.
QtObject {
    id: holder

    //! The effect, once it is made; its `source` has the item's picture.
    property Item place
    readonly property Component effect: Item {
        id: made

        property Item source

        Component.onCompleted: holder.place = made
    }
}

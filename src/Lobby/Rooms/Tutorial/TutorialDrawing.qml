import QtQuick
import Velk.App

//! A drawing made of the app's own art, described by `canvas` (width and height) and `items`, which lie at their
//! centres `x` and `y` on it:
//! - `picture`: a name of the art set, as large as `size` allows; with `turn` in degrees, `tint` or `faint`. One with
//!   `cover` fills the whole drawing instead.
//! - `portrait`: the same, but round; `color` is that of its ring.
//! - `text`, with `size` and `color`.
//! - `mark`: a frame of that colour, `width` by `height`, with `turn`, or `round` at its ends.
Item {
    id: drawing

    property var canvas: [880, 1000]
    property var items: []
    //! Of the corners of what fills the drawing.
    property real radius: 0

    readonly property real unit: Math.min(width / canvas[0], height / canvas[1])

    clip: true

    Repeater {
        model: drawing.items
        delegate: Loader {
            id: place

            required property var modelData

            x: modelData.cover ? 0 : drawing.width / 2 + (modelData.x - drawing.canvas[0] / 2) * drawing.unit - width / 2
            y: modelData.cover ? 0 : drawing.height / 2 + (modelData.y - drawing.canvas[1] / 2) * drawing.unit - height / 2
            rotation: modelData.turn ?? 0
            opacity: modelData.faint ? 0.4 : 1
            sourceComponent: modelData.picture ? picture : modelData.portrait ? portrait : modelData.text ? words : mark

            Component {
                id: picture
                Picture {
                    width: place.modelData.cover ? drawing.width : place.modelData.size * drawing.unit
                    height: place.modelData.cover ? drawing.height : width
                    source: place.modelData.picture
                    tint: place.modelData.tint ?? "transparent"
                    crop: place.modelData.cover ?? false
                    radius: place.modelData.cover ? drawing.radius : 0
                }
            }
            Component {
                id: portrait
                Portrait {
                    width: place.modelData.size * drawing.unit
                    height: width
                    source: place.modelData.portrait
                    ringColor: place.modelData.color ?? Theme.saffron
                }
            }
            Component {
                id: words
                Label {
                    text: place.modelData.text
                    size: place.modelData.size * drawing.unit
                    bold: true
                    color: place.modelData.color ?? Theme.ivory
                }
            }
            Component {
                id: mark
                Surface {
                    width: place.modelData.width * drawing.unit
                    height: place.modelData.height * drawing.unit
                    radius: place.modelData.round ? height / 2 : 28
                    border: 8
                    borderColor: place.modelData.mark
                }
            }
        }
    }
}

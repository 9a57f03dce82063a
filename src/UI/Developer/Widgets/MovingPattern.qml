import QtQuick
import Velk.App
import Velk.Host

//! The star pattern, drifting slowly. For a place where something waits; it is drawn anew every frame.
SceneObject {
    id: pattern

    property alias moveSpeed: effect.moveSpeed
    property alias uvRect: effect.uvRect
    readonly property size tile: Qt.size(width / uvRect.width, height / uvRect.height)

    clip: true

    VelkPatternMoveEffect { id: effect }
    Image {
        // One repeat more than is seen: it moves by less than that and begins anew
        function rest(place) { return place - Math.floor(place); }

        width: pattern.width + pattern.tile.width
        height: pattern.height + pattern.tile.height
        x: -rest(pattern.uvRect.x) * pattern.tile.width
        y: (rest(pattern.uvRect.y) - 1) * pattern.tile.height
        source: "qrc:/assets/patterns/girih-colour.svg"
        sourceSize: pattern.tile
        fillMode: Image.Tile
        verticalAlignment: Image.AlignTop
        horizontalAlignment: Image.AlignLeft
    }
}

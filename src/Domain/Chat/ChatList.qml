import QtQuick
import Velk.App

//! The messages of a chat from the bottom up: row 0 is the newest. Its model is a ChatRows. Cells that leave the view
//! are used again.
ListView {
    id: list

    property bool showSpeakerNames
    //! The newest message can be seen, or nearly so.
    readonly property bool atNewest: visibleArea.heightRatio >= 1 || 1 - visibleArea.yPosition - visibleArea.heightRatio <= 0.05 * (1 - visibleArea.heightRatio)
    //! On its way to a row.
    readonly property alias gliding: glide.running

    //! `where` in the cell.
    signal messageClicked(ChatCell cell, point where)
    signal quoteClicked(real messageId)

    //! `duration` in seconds.
    function showRow(row: int, duration: real) {
        glide.stop();
        forceLayout();
        const from = contentY;
        if (row === 0) {
            positionViewAtBeginning();
            contentY += bottomMargin; // which it leaves out
        } else {
            positionViewAtIndex(row, ListView.Center);
        }
        if (duration <= 0 || contentY === from)
            return;
        glide.to = contentY;
        contentY = from;
        glide.duration = duration * 1000;
        glide.start();
    }

    clip: true
    spacing: 20
    topMargin: 26
    bottomMargin: 26
    verticalLayoutDirection: ListView.BottomToTop
    reuseItems: true
    cacheBuffer: 400
    // What a strong fling on a phone reaches, in units of the canvas
    maximumFlickVelocity: 8000
    delegate: ChatCell {
        id: cell
        property bool isWaiting // to be used again
        objectName: isWaiting ? "" : "message" + messageId
        width: ListView.view.width
        showSpeakerName: list.showSpeakerNames
        ListView.onPooled: isWaiting = true
        ListView.onReused: isWaiting = false
        onClicked: where => list.messageClicked(cell, where)
        onReplyClicked: list.quoteClicked(replyTo)
    }

    // Drawn without a graphics chip, cells that move are many small places to draw anew, which takes twice as long as
    // one large place
    Rectangle {
        parent: list.contentItem
        z: -1
        y: list.originY - list.height
        width: list.width
        height: list.contentHeight + 2 * list.height
        color: "#01000000"
    }
    NumberAnimation {
        id: glide
        target: list
        property: "contentY"
        easing.type: Easing.OutCubic
    }
}

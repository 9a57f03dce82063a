import QtQuick
import Velk.App
import Velk.Host
import Velk.Rewards

//! Every day a reward. Weeks of four days, two, and the seventh twice as wide.
SceneObject {
    id: page

    readonly property real rowHeight: 346

    anchors.fill: parent

    DailyCalendarPanelController { id: calendar }

    SectionTitle {
        id: title
        text: "هر روز، یک جایزه"
        time: calendar.hasFailed ? "" : calendar.remaining.trim()
        timeIcon: calendar.isReady ? "ui/gift" : "ui/timer"
    }
    Flickable {
        id: days

        readonly property real cell: (width - 2 * Theme.margin - 3 * 24) / 4
        //! All of two weeks is seen at once where the screen allows it; on shorter ones they scroll.
        readonly property real fit: Math.min(1, Math.max(0.94, (height - 16) / (4 * page.rowHeight + 12)))

        x: -Theme.margin
        y: 112
        width: parent.width + 2 * Theme.margin
        height: parent.height - y + 16
        contentHeight: (Math.ceil(calendar.dayCount / 7) * (2 * page.rowHeight + 12)) * fit + 24
        boundsBehavior: Flickable.StopAtBounds
        interactive: contentHeight > height + 24
        clip: interactive

        Repeater {
            model: calendar.dayCount
            delegate: DayBlock {
                required property int index
                readonly property int place: index % 7
                readonly property int column: place < 4 ? place : place - 4
                readonly property int line: Math.floor(index / 7) * 2 + (place < 4 ? 0 : 1)

                panel: calendar
                day: index + 1
                width: place === 6 ? 2 * days.cell + 24 : days.cell
                height: 322 * days.fit
                x: Theme.margin + (place === 6 ? 0 : days.width - 2 * Theme.margin - (column + 1) * days.cell - column * 24)
                y: 12 + (line * page.rowHeight + Math.floor(index / 7) * 12) * days.fit
            }
        }
    }
    Label {
        visible: calendar.hasFailed
        anchors.centerIn: parent
        width: parent.width - 64
        text: calendar.remaining
        color: Theme.rose
        size: Theme.sectionSize
        wrapMode: Text.Wrap
        horizontalAlignment: Text.AlignHCenter
    }
}

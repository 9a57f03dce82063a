pragma ComponentBehavior: Bound
import QtQuick
import Velk.App

//! The settings of a room as a row of chips, first at the right. `facts` comes from the room's screen.
Row {
    id: badges

    required property var facts
    property bool onIvory: false
    readonly property var grades: ["آسان", "متوسط", "سخت"]

    function grade(number: int): string {
        return number > 0 ? badges.grades[Math.max(0, Math.min(number - 2, badges.grades.length - 1))] : ""
    }

    layoutDirection: Qt.RightToLeft
    spacing: 14

    component Fact: Chip {
        property bool shown: true
        visible: shown
        onIvory: badges.onIvory
    }

    Fact {
        shown: badges.facts.turnTime !== undefined
        icon: "ui/timer"
        text: (badges.facts.turnTime ?? 0) + " ثانیه"
    }
    Fact {
        shown: badges.facts.rounds !== undefined
        icon: "ui/target"
        text: "تا " + (badges.facts.rounds ?? 0) + " امتیاز"
    }
    Fact {
        shown: badges.facts.bots === true
        icon: "ui/bot"
        text: badges.grade(badges.facts.difficulty ?? 0)
    }
    Fact {
        shown: badges.facts.chat === true
        icon: "ui/chat"
    }
    Fact {
        shown: badges.facts.voice === true
        icon: "ui/mic-on"
    }
    Fact {
        shown: badges.facts.show === true
        icon: "ui/watch"
    }
}

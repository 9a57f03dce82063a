pragma Singleton
import QtQuick

//! Pictures of prizes: the larger a sum, the richer.
QtObject {
    readonly property var icons: ({ 1: "coin", 2: "gem", 3: "ticket", 4: "cup", 5: "star", 6: "spinner-ticket" })

    function icon(mainUnit: int): string { return icons[mainUnit] ? "currency/" + icons[mainUnit] : "" }

    function pack(mainUnit: int, value: real): string {
        const steps = mainUnit === 1 ? [250, 600, 1200, 3000, 8000] : mainUnit === 2 ? [4, 8, 16, 40, 100] : null;
        if (!steps) return icon(mainUnit);
        const size = steps.filter((step) => value >= step).length + 1;
        return (mainUnit === 1 ? "packs/coins-" : "packs/gems-") + size;
    }
}

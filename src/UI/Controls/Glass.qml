import QtQuick
import Velk.App

//! A quiet group on the night ground.
Surface {
    color: Theme.glass
    border: 3
    borderColor: Theme.glassBorder
    radius: Theme.inputRadius
}

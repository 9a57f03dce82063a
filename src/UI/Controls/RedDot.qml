import QtQuick
import Velk.App

//! Something new is behind what bears it on its corner.
Surface {
    width: 42
    height: 42
    radius: 21
    color: Theme.pomegranate
    border: 5
    borderColor: "white"
}

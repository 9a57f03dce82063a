import QtQuick
import Velk.App

//! A title or game name in the display face, which steps aside where there is a digit.
Label {
    size: Theme.titleSize
    font: Theme.displayFont(text, size)
}

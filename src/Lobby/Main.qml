import QtQuick
import Velk.App
import Velk.Host

Window {
    visible: true
    width: 540
    height: 960
    color: "#14122B"
}

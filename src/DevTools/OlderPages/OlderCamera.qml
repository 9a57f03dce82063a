import QtQuick
import Velk.App

//! The older page for a portrait from the camera. It takes none.
OlderPage {
    id: page

    required property PanelCamera panel

    title: "دوربین"

    OlderNote { parent: page.body; icon: "ui/camera"; text: "عکس گرفتن در این نسخه ممکن نیست" }
}

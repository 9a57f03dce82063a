import QtQuick
import Velk.App

//! The older page of achievements. The server keeps none.
OlderPage {
    id: page

    required property PanelAchivement panel

    title: "دستاوردها"

    OlderNote { parent: page.body; icon: "ui/trophy"; text: "هنوز دستاوردی ثبت نشده است" }
}

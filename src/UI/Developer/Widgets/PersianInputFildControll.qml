import QtQuick
import Velk.App

//! An input that remembers whether it was ever submitted.
InputField {
    property bool changeing: false

    onAccepted: {
        changeing = true;
        console.log(changeing);
    }
}

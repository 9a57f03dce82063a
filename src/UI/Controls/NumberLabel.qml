import QtQuick
import Velk.App

//! A number, or words of the app with numbers in them, in Persian digits with thousands apart.
//! The only label that converts digits, so it is not for what people write.
Label {
    //! An int or real, or a text such as "12.4K", "+5" or "30 ثانیه".
    required property var value

    text: Theme.persianNumbers(value)
    bold: true
}

import Velk.App

//! A score; it may be below zero. The Persian zero is half as high as other digits: it is drawn larger.
NumberLabel {
    property int digits: Theme.titleSize

    text: "\u200E" + Theme.persianNumbers(value)
    size: value === 0 ? digits * 1.5 : digits
}

import Velk.App

//! A score; it may be below zero. The Persian zero is a mere dot: it is drawn larger.
NumberLabel {
    property int digits: Theme.titleSize

    text: "\u200E" + Theme.persianNumbers(value)
    size: value === 0 ? Math.max(112, digits * 1.6) : digits
}

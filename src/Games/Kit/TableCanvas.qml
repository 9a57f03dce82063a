import Velk.Host

//! The canvas of a table. Whatever lies on it, sheets and results included, finds room for a whole page of 1080 x 1920
//! on every phone.
ScreenCanvas {
    holdsPage: true
}

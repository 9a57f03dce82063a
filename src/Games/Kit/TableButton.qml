import Velk.App

//! An icon button beside a game, as large as a finger needs on a tall phone.
IconButton {
    width: 116
    height: 116
    iconSize: 62
}

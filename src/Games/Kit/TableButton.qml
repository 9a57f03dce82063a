import Velk.App

//! An icon button beside a game, as large as a finger needs on a tall phone.
IconButton {
    width: Theme.touch
    height: Theme.touch
    iconSize: 62
}

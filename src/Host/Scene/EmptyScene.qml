import Velk.Host

//! A scene with nothing in it.
SceneObject {
}

import Velk.Host
import Velk.Voice

//! Voice rooms work on during games.
SceneObject {
    objectName: "Voice"

    MediaStreamController {}
}

import Velk.Attribution
import Velk.Host

SceneObject {
    objectName: "Attribution"

    VelkAttributionAutoInstall {}
}

import QtQuick
import Velk.App
import Velk.Host

//! The popup system with its templates and sounds; one belongs to the base scene.
SceneObject {
    PopupManager {
        context: PopupContext {
            dialogPrefab: Component { DialogView {} }
            toastPrefab: Component { ToastView {} }
            notificationPrefab: Component { NotificationView {} }
            loadingPrefab: Component { LoadingView {} }
            bannerPrefab: Component { BannerView {} }
            toastSlotHeight: 104
            toastSpacing: 20
        }
    }
}

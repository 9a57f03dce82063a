import QtQuick
import Velk.App
import Velk.Host

//! The popup system with its templates and sounds; one belongs to the base scene.
SceneObject {
    PopupManager {
        context: PopupContext {
            dialogTemplate: Component { DialogView {} }
            toastTemplate: Component { ToastView {} }
            notificationTemplate: Component { NotificationView {} }
            loadingTemplate: Component { LoadingView {} }
            bannerTemplate: Component { BannerView {} }
            toastSlotHeight: 104
            toastSpacing: 20
            soundConfig: PopupSoundConfig {
                dialogShowSound: "qrc:/assets/sounds/effects/PopUp.wav"
                dialogHideSound: "qrc:/assets/sounds/effects/ClosePanel.wav"
                dialogConfirmSound: "qrc:/assets/sounds/effects/ConfirmButton.wav"
                dialogCancelSound: "qrc:/assets/sounds/effects/CancelButton.wav"
                toastDefaultSound: "qrc:/assets/sounds/popups/Toast.wav"
                toastSuccessSound: "qrc:/assets/sounds/popups/ToastSuccess.wav"
                toastErrorSound: "qrc:/assets/sounds/effects/Error.wav"
                toastWarningSound: "qrc:/assets/sounds/effects/Warning.wav"
                toastInfoSound: "qrc:/assets/sounds/effects/Information.wav"
                notificationShowSound: "qrc:/assets/sounds/popups/NotificationShow.wav"
                notificationHideSound: "qrc:/assets/sounds/popups/NotificationHide.wav"
                notificationClickSound: "qrc:/assets/sounds/effects/ButtonClick.wav"
                loadingShowSound: "qrc:/assets/sounds/popups/LoadingShow.wav"
                loadingHideSound: "qrc:/assets/sounds/popups/LoadingHide.wav"
                bannerShowSound: "qrc:/assets/sounds/popups/BannerShow.wav"
                bannerHideSound: "qrc:/assets/sounds/effects/ClosePanel.wav"
                bannerClickSound: "qrc:/assets/sounds/effects/ButtonClick.wav"
                buttonClickSound: "qrc:/assets/sounds/effects/ButtonClick-2.wav"
                backgroundClickSound: "qrc:/assets/sounds/effects/BackButton.wav"
            }
        }
    }
}

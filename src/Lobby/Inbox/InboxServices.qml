import Velk.App
import Velk.Host
import Velk.Inbox

//! What tells of messages outside the inbox: its marks, its banners, and the reminders on the device.
SceneObject {
    objectName: "Inbox"

    InboxRedDotManager {}
    InboxBannerAutoShower {}
    SceneObject {
        NotificationSyncService {}
    }
}

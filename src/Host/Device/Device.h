#pragma once

#include "Host/Device/AppState.h"
#include "Host/Device/Clipboard.h"
#include "Host/Device/DeviceInfo.h"
#include "Host/Device/Links.h"
#include "Host/Device/LocalNotifications.h"
#include "Host/Device/Permissions.h"
#include "Host/Device/ScreenWake.h"
#include "Host/Device/ShareSheet.h"

#include <memory>

namespace host {

//! All services of the device. The app root gets one and hands them on; tests give it a RecordingDevice's.
struct Device {
    std::shared_ptr<DeviceInfo> info;
    std::shared_ptr<AppState> state;
    std::shared_ptr<Permissions> permissions;
    std::shared_ptr<Links> links;
    std::shared_ptr<LocalNotifications> notifications;
    std::shared_ptr<Clipboard> clipboard;
    std::shared_ptr<ShareSheet> shareSheet;
    std::shared_ptr<ScreenWake> screen;
};

//! The services of a desktop computer. Needs the QGuiApplication. It has no share sheet and no market apps
//! and says so; its local notifications are a stand-in, see DesktopNotifications.
Device desktopDevice(const AppIdentity& app);

} // namespace host

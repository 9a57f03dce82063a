#include "Host/Device/DesktopAppState.h"
#include "Host/Device/DesktopInfo.h"
#include "Host/Device/DesktopNotifications.h"
#include "Host/Device/DesktopScreenWake.h"
#include "Host/Device/Device.h"
#include "Host/Files/AppFolders.h"
#include "Host/Log/Log.h"

#include <QClipboard>
#include <QDesktopServices>
#include <QGuiApplication>

namespace host {
namespace {

// A desktop asks nobody: whoever starts a program lets it use the devices
class DesktopPermissions final : public Permissions {
public:
    bool isGranted(Permission) const override { return true; }
    void request(Permission) override {}
};

class DesktopLinks final : public Links {
protected:
    DeviceOutcome openChecked(const QUrl& url) override {
        return QDesktopServices::openUrl(url) ? DeviceOutcome::Done : DeviceOutcome::Failed;
    }
    DeviceOutcome openMarketChecked(const MarketIntent&) override {
        log(LogKind::Warning, QStringLiteral("There are no market apps on a desktop"));
        return DeviceOutcome::Unsupported;
    }
};

class DesktopClipboard final : public Clipboard {
public:
    QString text() const override { return QGuiApplication::clipboard()->text(); }
    void setText(const QString& text) override { QGuiApplication::clipboard()->setText(text); }
};

class DesktopShareSheet final : public ShareSheet {
protected:
    DeviceOutcome open(const QString&, const QString&) override {
        log(LogKind::Warning, QStringLiteral("There is no share sheet on a desktop"));
        return DeviceOutcome::Unsupported;
    }
};

} // namespace

Device desktopDevice(const AppIdentity& app) {
    return {std::make_shared<DesktopInfo>(app),
            std::make_shared<DesktopAppState>(),
            std::make_shared<DesktopPermissions>(),
            std::make_shared<DesktopLinks>(),
            std::make_shared<DesktopNotifications>(dataRoot() + QStringLiteral("/notifications.json")),
            std::make_shared<DesktopClipboard>(),
            std::make_shared<DesktopShareSheet>(),
            std::make_shared<DesktopScreenWake>()};
}

} // namespace host

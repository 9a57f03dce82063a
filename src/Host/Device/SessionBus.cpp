#include "Host/Device/SessionBus.h"

#include <QDBusConnection>
#include <QFileInfo>

QString host::sessionBus() {
    const QString address = qEnvironmentVariable("DBUS_SESSION_BUS_ADDRESS");
    if (!address.isEmpty())
        return QDBusConnection::connectToBus(address, address).isConnected() ? address : QString();
    // Where there is none the library would start one
    const bool isAtUsualPlace =
        QFileInfo::exists(qEnvironmentVariable("XDG_RUNTIME_DIR") + QStringLiteral("/bus"));
    return isAtUsualPlace ? QDBusConnection::sessionBus().name() : QString();
}

#include "Network/Api/WebApiClient/DeviceIdentity.h"

#include "Core/Device/AppDevice.h"
#include "Host/Preferences/Preferences.h"

#include <QUuid>

QString DeviceIdentity::GetOrCreate() {
    host::Preferences& preferences = host::Preferences::instance();
    QString id = preferences.getText(PrefsKey);
    if (!id.isEmpty()) return id;
    id = appDevice().info->facts().deviceId;
    if (id.isEmpty() || id == u"n/a") id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    preferences.setText(PrefsKey, id);
    preferences.save();
    return id;
}

QString DeviceIdentity::GetUserAgent() {
    const host::DeviceFacts& device = appDevice().info->facts();
    return device.model + QLatin1String(" / ") + device.system;
}

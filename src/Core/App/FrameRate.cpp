/*
 * Sets the frame loop's target rate on creation and on each return to the foreground, and logs a
 * shortened hash of the device's id.
 */
#include "Core/App/FrameRate.h"

#include "Core/Device/AppDevice.h"
#include "Host/Frame/FrameLoop.h"
#include "Logging/VelkLog.h"

#include <QCryptographicHash>

void MobileFrameRateController::apply() {
    if (auto* loop = host::FrameLoop::instance()) loop->setTargetFrameRate(targetFrameRate);
}

void MobileFrameRateController::onCreated() {
    object()->survivesSceneLoads = true;
    apply();
}

void MobileFrameRateController::onFocus(bool focused) {
    if (focused) apply();
}

void MobileFrameRateController::onPause(bool paused) {
    if (!paused) apply();
}

void PrintUniqueId::onStarted() {
    const QByteArray hash =
        QCryptographicHash::hash(appDevice().info->facts().deviceId.toUtf8(), QCryptographicHash::Sha256);
    // Eight hex digits are the first 4 of the hash's 32 bytes.
    VelkLog::Log("Device Unique ID: " + hash.toHex().left(8));
}

#pragma once

#include <QSize>
#include <QString>

namespace host {

enum class Reachability { None, Wifi, Mobile };

//! What the app says about itself.
struct AppIdentity {
    QString company;
    QString packageId;
    QString version; //!< three numbers, such as 1.4.0
};

//! What stays the same while the app runs.
struct DeviceFacts {
    AppIdentity app;
    QString buildCode; //!< the package's version code; "1" where packages have none
    bool debugBuild = false;
    //! The same at each start on this device. It may serve to log in: treat it as a secret. Empty if the
    //! device has none.
    QString deviceId;
    QString model;
    QString platform;
    QString system;
    int memoryMegabytes = 0;
    QString graphics;
    QString language; //!< in English, such as "Persian"
};

//! The device and the app on it. For the main thread.
class DeviceInfo {
public:
    virtual ~DeviceInfo() = default;

    virtual const DeviceFacts& facts() const = 0;

    virtual QSize screenPixels() const = 0;
    //! The identifier, such as "Asia/Tehran".
    virtual QString timeZone() const = 0;
    //! How far local time is ahead of UTC now.
    virtual int utcOffsetMinutes() const = 0;
    //! How the network can be reached; any local network counts as Wi-Fi.
    virtual Reachability reachability() const = 0;
};

} // namespace host

#pragma once

#include <QString>

//! The device as the server knows it. For the main thread.
struct DeviceIdentity {
    static constexpr QLatin1StringView PrefsKey{"Velk.DeviceGuid"};

    //! This installation's id, made once and kept for good. It is the whole credential of the device login
    //! and protects the stored tokens: never log it.
    static QString GetOrCreate();
    //! Model and operating system.
    static QString GetUserAgent();
};

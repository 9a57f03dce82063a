#pragma once

#include "Core/Records/Field.h"

//! The newest release of the app. A version number is major * 1000000 + minor * 10000 + patch.
struct VelkRelease {
    Q_GADGET
    FIELD(int, Id) = 0;
    FIELD(QString, Name);
    FIELD(int, BundleVersionCode) = 0; //!< version number of this release
    FIELD(QString, Version);
    FIELD(QString, DownloadAddress);
    FIELD(bool, ShowUpdate) = false;                   //!< offer the update to older apps
    FIELD(bool, ForceUpdate) = false;                  //!< says nothing about who must update
    FIELD(std::optional<int>, LastForceUpdateVersion); //!< apps with a lower version number must update
    FIELD(std::optional<DateTime>, ReleaseDate);
    FIELD(QString, UserDescription);
    FIELD(QString, DeveloperDescription);
};

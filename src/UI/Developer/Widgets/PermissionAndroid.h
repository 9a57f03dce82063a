#pragma once

#include <QString>

//! The camera permission.
class PermissionAndroid {
public:
    bool CheckCameraPermission() const;
    //! Lets the system ask the user, unless it is granted already; nothing tells when the answer is there.
    void GetCameraPermission() const;
};

/*
 * Asks the app's device about the camera permission, and requests it only when the check finds it
 * not granted.
 */
#include "UI/Developer/Widgets/PermissionAndroid.h"

#include "Core/Device/AppDevice.h"

bool PermissionAndroid::CheckCameraPermission() const {
    return appDevice().permissions->isGranted(host::Permission::Camera);
}

void PermissionAndroid::GetCameraPermission() const {
    if (!CheckCameraPermission()) appDevice().permissions->request(host::Permission::Camera);
}

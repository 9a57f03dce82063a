#include "Core/Device/AppDevice.h"

host::Device& appDevice() {
    static host::Device device = host::desktopDevice({"Velk", "ir.velk.game", VELK_VERSION});
    return device;
}

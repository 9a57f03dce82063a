#pragma once

#include "Host/Device/Device.h"

//! The device's services as the app uses them: at first those of this computer. Tests put a recording device
//! in their place before the app starts.
host::Device& appDevice();

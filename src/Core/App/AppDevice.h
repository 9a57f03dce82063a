#pragma once

#include "Core/Device/AppDevice.h"

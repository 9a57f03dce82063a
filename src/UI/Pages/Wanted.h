#pragma once

#include "Host/Tasks/Wanted.h"

#include "Host/Placeholder.h"

#include "Logging/AppPlaceholder.h"

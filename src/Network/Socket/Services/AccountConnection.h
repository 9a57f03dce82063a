#pragma once

#include "Network/Api/WebApi/ApiContext.h"

namespace Network {

//! The socket service as changes of account see it; null until it is initialised.
AccountSocket* accountConnection();

} // namespace Network

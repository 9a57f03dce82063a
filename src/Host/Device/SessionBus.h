#pragma once

#include <QString>

namespace host {

//! Names a connection to the bus on which the desktop's services listen; empty when there is no such bus.
QString sessionBus();

} // namespace host

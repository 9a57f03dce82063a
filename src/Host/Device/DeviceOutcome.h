#pragma once

namespace host {

//! What became of something that the device was asked to do. Done means that the device took it over.
enum class DeviceOutcome { Done, Unsupported, Failed };

} // namespace host

#pragma once

#include "Core/Records/ObjectForSend.h"

namespace Network {

//! The name of a message code, or its number when it has none.
QString nameOf(ObjectForSend::TodoEnum code);

//! One message as a log line, with its JSON text when one is given. Of those that carry a
//! token, that never shows.
QString wireLine(const QString& label, const ObjectForSend& message, const QString& json = {});

} // namespace Network

#pragma once

#include "Core/Records/ObjectForSend.h"

namespace Network {

//! Envelopes as the text of a frame, and back. Never throws; what goes wrong is logged, without any content.
struct JsonMessageSerializer {
    static QString Serialize(const ObjectForSend& message);
    //! Nothing for a text that is no envelope.
    static std::optional<ObjectForSend> Deserialize(const QString& json);
};

} // namespace Network

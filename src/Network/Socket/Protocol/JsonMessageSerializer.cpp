/*
 * Turns a standard exception from either conversion into a log line and an empty result, so
 * callers test the result instead of catching.
 */
#include "Network/Socket/Protocol/JsonMessageSerializer.h"

#include "Logging/VelkLog.h"

namespace Network {

// An empty string signals failure, so check for it before writing the text.
QString JsonMessageSerializer::Serialize(const ObjectForSend& message) {
    try {
        return message.ToJson();
    } catch (const std::exception& error) {
        VelkLog::Error(QStringLiteral("[JsonMessageSerializer] Serialize failed: ") + error.what());
        return {};
    }
}

// Empty text is refused with a warning before any parsing; a parse failure is logged as an error.
std::optional<ObjectForSend> JsonMessageSerializer::Deserialize(const QString& json) {
    if (json.isEmpty()) {
        VelkLog::Warning(
            QStringLiteral("[JsonMessageSerializer] Attempted to deserialize null or empty json."));
        return {};
    }
    try {
        return Serializer::Deserialize<std::optional<ObjectForSend>>(json);
    } catch (const std::exception& error) {
        VelkLog::Error(QStringLiteral("[JsonMessageSerializer] Deserialize failed: ") + error.what());
        return {};
    }
}

} // namespace Network

/*
 * Builds the log text for messages, finding code names through Qt's meta-object data.
 */
#include "Network/Socket/Protocol/WireLog.h"

#include <QMetaEnum>

namespace Network {

QString nameOf(ObjectForSend::TodoEnum code) {
    // valueToKey returns null for a value the enum does not declare.
    const char* name = QMetaEnum::fromType<MessageCodes::TodoEnum>().valueToKey(int(code));
    return name ? QString::fromLatin1(name) : QString::number(int(code));
}

QString wireLine(const QString& label, const ObjectForSend& message, const QString& json) {
    using TodoEnum = ObjectForSend::TodoEnum;
    // Returns before json is looked at, so neither the payload nor the request index of these
    // codes reaches the line.
    if (message.code() == TodoEnum::Authenticate || message.code() == TodoEnum::GetVoiceJoinInfo)
        return QStringLiteral("%1 todo=%2 payload redacted").arg(label, nameOf(message.code()));
    QString line = QStringLiteral("%1 todo=%2 requestIndex=%3")
                       .arg(label, nameOf(message.code()))
                       .arg(message.requestIndex);
    if (!json.isEmpty()) line += QStringLiteral(" json=") + json;
    return line;
}

} // namespace Network

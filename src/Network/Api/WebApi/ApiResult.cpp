/*
 * Turns outcomes, error kinds and payload types into readable text.
 */
#include "Network/Api/WebApi/ApiResult.h"

#include <QRegularExpression>

QString nameOf(ApiErrorKind kind) {
    // Indexed by the enumerator's value, so the order must follow ApiErrorKind, and a new kind
    // needs its name here.
    static const char* const names[] = {"None", "Cancelled",       "Timeout",       "Network", "Auth",
                                        "Http", "Deserialization", "Configuration", "Unknown"};
    return QString::fromLatin1(names[int(kind)]);
}

QString api::shortTypeName(const char* prettyFunction) {
    // "QString api::shortTypeName() [with T = Space::Name<Argument>; ...]"
    QString name = QString::fromLatin1(prettyFunction);
    name = name.mid(name.indexOf(QLatin1String("T = ")) + 4);
    name.truncate(name.indexOf(QRegularExpression(QStringLiteral("[<;\\]]"))));
    // "Space::Name" is cut after the first colon of the last pair, giving ":Name", and the other
    // colon is then removed. Without a namespace lastIndexOf gives -1, and the whole name stays.
    return name.mid(name.lastIndexOf(QLatin1String("::")) + 1).remove(u':');
}

QString ApiOutcome::text(const QString& typeName) const {
    if (m_ok) return QStringLiteral("ApiResult<%1>.Ok(status=%2)").arg(typeName).arg(m_status);
    return QStringLiteral("ApiResult<%1>.Fail(%2, status=%3, error=%4)")
        .arg(typeName, nameOf(m_kind), QString::number(m_status), m_error);
}

/*
 * Joins an address with its port, and a socket address with a path. Blanks around the parts and
 * slashes at their ends are dropped first, so that a single separator stands between them.
 */
#include "Network/NetworkConfig/ServerEndpoint.h"

static QString withoutTrailingSlashes(const QString& text) {
    QString result = text.trimmed();
    while (result.endsWith(u'/'))
        result.chop(1);
    return result;
}

QString ServerEndpoint::FullUrl() const {
    const QString address = Address.trimmed();
    if (address.isEmpty()) return QStringLiteral("");
    const QString port = Port.trimmed();
    return withoutTrailingSlashes(address) + (port.isEmpty() ? port : u':' + port);
}

bool ServerEndpoint::TryBuildWebSocketUrl(const QString& fullUrl, const QString& relativePath, QString& url,
                                          QString& error) {
    // Clears what an earlier call left: after a refusal `url` is empty, after success `error` is.
    url = error = QString();
    if (fullUrl.trimmed().isEmpty()) {
        error = QStringLiteral("Socket URL is empty.");
        return false;
    }
    const QString base = withoutTrailingSlashes(fullUrl);
    const int scheme = base.startsWith(QLatin1String("ws://"), Qt::CaseInsensitive)    ? 5
                       : base.startsWith(QLatin1String("wss://"), Qt::CaseInsensitive) ? 6
                                                                                       : 0;
    if (scheme == 0) {
        error = QStringLiteral("Socket URL must start with ws:// or wss://.");
        return false;
    }
    const QStringView host = QStringView(base).mid(scheme);
    if (host.isEmpty() || host.startsWith(u':') || host.startsWith(u'/')) {
        error = QStringLiteral("Socket URL is missing a host.");
        return false;
    }
    QString path = withoutTrailingSlashes(relativePath);
    while (path.startsWith(u'/'))
        path.remove(0, 1);
    url = relativePath.trimmed().isEmpty() ? base : base + u'/' + path;
    return true;
}

/*
 * Checks links before a subclass opens them. Those with a listed scheme go on to openChecked() or
 * openMarketChecked(); the others end in refuse(), which logs the scheme and gives Failed.
 */
#include "Host/Device/Links.h"

#include "Host/Log/Log.h"

#include <QStringList>

namespace host {
namespace {

DeviceOutcome refuse(const QUrl& url) {
    // The rest of a link may hold something private
    log(LogKind::Warning, QStringLiteral("Refused to open a link of the kind \"%1\"").arg(url.scheme()));
    return DeviceOutcome::Failed;
}

} // namespace

DeviceOutcome Links::open(const QString& link) {
    static const QStringList schemes = {"http", "https", "tel", "mailto", "market"};
    const QUrl url(link.trimmed(), QUrl::TolerantMode);
    const bool isWeb = url.scheme().startsWith(u"http");
    if (!url.isValid() || !schemes.contains(url.scheme()) || (isWeb && url.host().isEmpty()))
        return refuse(url);
    return openChecked(url);
}

DeviceOutcome Links::openMarket(const MarketIntent& intent) {
    static const QStringList schemes = {"market", "bazaar", "myket"};
    if (!intent.uri.isValid() || !schemes.contains(intent.uri.scheme())) return refuse(intent.uri);
    return openMarketChecked(intent);
}

} // namespace host

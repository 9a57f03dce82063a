/*
 * Decides from the text of the URL alone, first by scheme, then by host name, then by numeric
 * address; the first test that fits settles it.
 */
#include "Network/SecretTransport.h"

#include <QHostAddress>

bool mayCarrySecrets(const QUrl& url) {
    const QString scheme = url.scheme().toLower();
    if (scheme == u"https" || scheme == u"wss") return true;

    const QString host = url.host().toLower();
    if (host == u"localhost" || host.endsWith(u".localhost")) return true;
    // Other names are not looked up: the answer could be another one when the connection is made
    const QHostAddress address(host);
    // A host that is no numeric address, or is empty, parses to null and is refused.
    if (address.isNull()) return false;
    if (address.isLoopback()) return true;
    static const QList<std::pair<QHostAddress, int>> privateNetworks = {
        QHostAddress::parseSubnet("10.0.0.0/8"),     QHostAddress::parseSubnet("172.16.0.0/12"),
        QHostAddress::parseSubnet("192.168.0.0/16"), QHostAddress::parseSubnet("169.254.0.0/16"),
        QHostAddress::parseSubnet("fc00::/7"),       QHostAddress::parseSubnet("fe80::/10"),
    };
    return std::any_of(privateNetworks.begin(), privateNetworks.end(),
                       [&](const auto& network) { return address.isInSubnet(network); });
}

#pragma once

#include "Core/Records/Field.h"

//! One address of a server environment.
struct ServerEndpoint {
    Q_GADGET
    FIELD(QString, Address) = QStringLiteral(""); //!< scheme and host, without a path
    FIELD(QString, Port) = QStringLiteral("");    //!< blank: the scheme's own

    //! Address and port as one text; empty for a blank address.
    QString FullUrl() const;

    //! Appends a relative path to the URL of a socket server. False, with the reason in `error`, when it is
    //! no such URL.
    static bool TryBuildWebSocketUrl(const QString& fullUrl, const QString& relativePath, QString& url,
                                     QString& error);
};

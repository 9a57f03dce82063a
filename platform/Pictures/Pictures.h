#pragma once

#include "platform/Server/RateLimit.h"
#include "platform/Server/Server.h"

#include <QImage>

namespace platform {

struct Upload {
    Q_GADGET
    FIELD(int, userId) = 0;
    FIELD(int, number) = 0; //!< grows with each picture, so that no cache shows an old one
    FIELD(QString, png);    //!< in Base64
};

struct PicturesState {
    Q_GADGET
    FIELD(QList<Upload>, uploads);
};

//! Serves "staticimage/<folder>/<name>.png": the art that the catalogues name, drawn when first asked for,
//! and the pictures that users sent.
class Pictures {
public:
    explicit Pictures(Server& server);

    //! Keeps the picture in the one file part of a form; gives its path.
    QString keepUpload(int user, const Call& call);

private:
    Reply serve(const Call& call);

    Server& m_server;
    PicturesState m_state;
    RateLimitBy<QString> m_uploading{limits::Uploads}; //!< by address
    QHash<QString, QByteArray> m_drawn;                //!< for the thread that makes bodies
};

} // namespace platform

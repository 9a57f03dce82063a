#pragma once

#include <QByteArray>
#include <QString>

//! Where the support-chat service is, and what opens it. The environment variables VELK_SUPPORT_URL and
//! VELK_SUPPORT_KEY name another one than the local platform's.
struct GoftinoUrlData {
    static GoftinoUrlData current();

    QByteArray goftinoToken; //!< never log it
    QString url_getchats;
    QString url_CreateChat;
    QString url_send_message_from_user;
};

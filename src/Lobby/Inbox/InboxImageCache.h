#pragma once

#include <QCoro/QCoroTask>
#include <QString>

//! The pictures of messages: full web addresses, or paths on the asset server. Pictures that were shown
//! before come from the device.
struct InboxImageCache {
    //! A Picture's source; empty when there is no such picture.
    static QCoro::Task<QString> LoadSpriteAsync(QString imageUrlOrPath);
};

#pragma once

#include <QCoro/QCoroTask>

//! A chat that takes the stickers chosen in a sheet. It keeps to the limit on sending by itself, and tells of
//! success by StickerController::NotifySent.
class StickerReceiver {
public:
    virtual ~StickerReceiver() = default;
    //! One of StickerMode.
    virtual QString stickerMode() const = 0;
    virtual QCoro::Task<> SendStickerMessage(qint64 stickerId) = 0;
};

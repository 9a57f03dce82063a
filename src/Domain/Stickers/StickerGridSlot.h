#pragma once

#include "UI/Theme/Picture.h"

#include <QCoro/QCoroTask>

//! The picture of a sticker, by its address or else by its id. One that is given another sticker while the
//! first is on its way only ever shows the latest.
class StickerGridSlot : public Picture {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QString url MEMBER m_url WRITE setUrl NOTIFY bound)
    Q_PROPERTY(int stickerId MEMBER m_stickerId WRITE setStickerId NOTIFY bound)
    //! There is no picture to be had.
    Q_PROPERTY(bool missing MEMBER m_isMissing NOTIFY missingChanged)

public:
    using Picture::Picture;

    void setUrl(const QString& url);
    void setStickerId(int id);
    //! Where the picture of a sticker is; empty when nobody knows.
    static QCoro::Task<QString> ResolveStickerUrlByIdAsync(int stickerId);

signals:
    void bound();
    void missingChanged();

protected:
    void componentComplete() override;

private:
    void bindAgain();
    static QCoro::Task<> LoadIconAsync(QPointer<StickerGridSlot> self, int generation);
    void setMissing(bool missing);

    QString m_url;
    int m_stickerId = 0;
    int _generation = 0; // counts the bindings, so that late pictures are known
    bool m_isMissing = false, m_isComplete = false;
};

#pragma once

#include <QByteArray>
#include <QString>

#include <QCoro/QCoroTask>

//! The sticker pictures on the device, each under a name made from its address.
class StickerImageStore {
public:
    static const QString FolderName;

    static QString PathFor(const QString& imageUrl);
    //! 16 hexadecimal digits that stand for a text.
    static QString Hash(const QString& value);
    //! False when there is no file, or an empty one, which then goes.
    static bool TryRead(const QString& imageUrl, QByteArray& bytes);
    static void Save(const QString& imageUrl, const QByteArray& bytes);
    //! Removes what interrupted writes of earlier runs left behind.
    static void sweep();

    //! The file of a picture that can be drawn: from the device, or else from the server. Empty when there is
    //! none. Each is decoded once in a run to see that it is one, off the main thread; whoever shows it keeps
    //! it in memory for as long as there is room.
    static QCoro::Task<QString> LoadSpriteAsync(QString imageUrl);
};

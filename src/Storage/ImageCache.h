#pragma once

#include <QByteArray>
#include <QImage>
#include <QString>

#include <QCoro/QCoroTask>

#include <functional>
#include <optional>

//! Keeps the server's pictures on the device. To show one, all that a screen needs is its path as the server
//! gave it:
//!
//!     const QImage picture = co_await files.images.Load(user->Avatar);
//!     // null: show the default; and check that the view still wants this picture
//!
//! No other way leads a server's picture, or a path that a server named, to the disk. A kept picture stays,
//! also when the server changes it under the same path.
class ImageCache {
public:
    //! Fetches the bytes of a picture by its server path; empty when that fails.
    using Download = std::function<QCoro::Task<QByteArray>(QString serverPath)>;

    explicit ImageCache(QString folder) : m_folder(std::move(folder)) {}

    //! Without one, only the pictures on the device are found.
    void setDownload(Download download) { m_download = std::move(download); }

    //! The picture in its own size, from the device or else the server; null if there is none. What is
    //! downloaded is decoded first and kept only if it is a picture. Reading and decoding do not block the
    //! calling thread.
    QCoro::Task<QImage> Load(QString serverPath) const;

    //! Whether the picture is on the device.
    bool CheckForExistFile(const QString& serverPath) const;
    //! The picture as it is on the device, read while the caller waits; null if it isn't there.
    QImage GetTexture2DFromFile(const QString& serverPath) const;
    //! Keeps any bytes under a server path, in place of what was there. False if the path is refused or the
    //! disk fails.
    bool SaveByte(const QString& serverPath, const QByteArray& data) const;
    //! The same for a picture, as a PNG; false for a null one.
    bool SaveImageProfile(const QString& serverPath, const QImage& texture) const;

    //! Where the picture of that server path is kept, whether it is there or not: under the same path in the
    //! folder, or under a name made from a full web address. Nothing if the path is refused: it would leave
    //! the folder, or could be one of the app's own files or folders.
    std::optional<QString> PathFor(const QString& serverPath) const;

    //! The picture in PNG, JPEG, WebP or GIF data; null if it is none, is incomplete, or is larger than any
    //! picture of the app.
    static QImage Decode(const QByteArray& data);

private:
    QString m_folder;
    Download m_download;
};

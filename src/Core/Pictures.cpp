#include "Core/Pictures.h"

#include <QBuffer>
#include <QImageReader>

QImage Utility::ByteToTexture(const QByteArray& bytes) {
    QBuffer buffer;
    buffer.setData(bytes);
    buffer.open(QIODevice::ReadOnly);
    QImageReader reader(&buffer);
    // The bytes come from a server: no other of Qt's many decoders gets to see them
    const QByteArray format = reader.format();
    if (format != "png" && format != "jpeg") return {};
    return reader.read();
}

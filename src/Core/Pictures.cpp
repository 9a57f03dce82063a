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

QImage Utility::SpriteToTexture(const QImage& texture, const QRectF& sprite) {
    const QRect pixels(int(sprite.x()), int(sprite.y()), int(sprite.width()), int(sprite.height()));
    // QImage takes no rectangle for the whole picture
    return pixels.isEmpty() ? QImage() : texture.copy(pixels);
}

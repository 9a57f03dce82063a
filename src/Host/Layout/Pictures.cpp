#include "Host/Layout/Pictures.h"

#include <QBuffer>
#include <QImageReader>
#include <QQuickWindow>

namespace host {

QImage decodePicture(const QByteArray& data, QSize size) {
    QBuffer buffer;
    buffer.setData(data);
    buffer.open(QIODevice::ReadOnly);
    QImageReader reader(&buffer);
    reader.setDecideFormatFromContent(true);
    reader.setAutoTransform(true);
    if (const QByteArray format = reader.format(); format != "png" && format != "jpeg") return {};
    const QImage picture = reader.read();
    if (picture.isNull() || size.isEmpty()) return picture;
    return picture.scaled(size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QByteArray encodePng(const QImage& picture) {
    QByteArray data;
    QBuffer buffer(&data);
    buffer.open(QIODevice::WriteOnly);
    if (picture.isNull() || !picture.save(&buffer, "PNG")) return {};
    return data;
}

QImage captureScreen(QQuickWindow& window) { return window.grabWindow(); }

} // namespace host

#pragma once

#include <QBuffer>
#include <QImageWriter>
#include <QtEndian>

#include <zlib.h>

//! Files of pictures that no usual program saves.
namespace picturefiles {

inline QByteArray number(quint32 value) {
    value = qToBigEndian(value);
    return QByteArray(reinterpret_cast<const char*>(&value), sizeof value);
}
inline QByteArray chunk(const QByteArray& kind, const QByteArray& content) {
    const QByteArray all = kind + content;
    const auto sum = crc32(0, reinterpret_cast<const Bytef*>(all.data()), uInt(all.size()));
    return number(quint32(content.size())) + all + number(quint32(sum));
}
inline QByteArray packed(const QByteArray& bytes) { return qCompress(bytes).mid(4); }

//! A PNG of 8 bytes a pixel, all zero, which has so many bytes with those that begin its rows.
inline QByteArray png(int width, int height, int bytes, bool isInterlaced = false,
                      const QByteArray& extras = {}) {
    const QByteArray kind("\x10\x06\0\0", 4);
    return "\x89PNG\r\n\x1a\n" +
           chunk("IHDR", number(quint32(width)) + number(quint32(height)) + kind + char(isInterlaced)) +
           extras + chunk("IDAT", packed(QByteArray(bytes, 0))) + chunk("IEND", {});
}
//! With compressed texts of 7 MB, which the file hardly shows.
inline QByteArray pngWithTexts(int count) {
    const QByteArray text = chunk("zTXt", QByteArray("a\0\0", 3) + packed(QByteArray(7 << 20, 'a')));
    return png(8, 8, 8 * 8 * 8 + 8, false, text.repeated(count));
}

//! A JPEG in several scans, with more segments behind its first mark and before its last one.
inline QByteArray jpeg(const QByteArray& first, const QByteArray& last = {}) {
    QImage image(1024, 1024, QImage::Format_RGB32);
    image.fill(Qt::red);
    QBuffer file;
    file.open(QIODevice::WriteOnly);
    QImageWriter writer(&file, "jpeg");
    writer.setProgressiveScanWrite(true);
    writer.write(image);
    return file.data().first(2) + first + file.data().mid(2).chopped(2) + last + file.data().last(2);
}

//! Those that are small, and take a decoder minutes or gigabytes when somebody makes them a little larger.
struct Trap {
    const char* name;
    QByteArray file;
};
inline QList<Trap> traps() {
    const QByteArray scan("\xff\xda\0\x08\1\1\0\1\x3f\0", 10), comment("\xff\xfe\0\4a:", 6);
    return {{"a JPEG with empty scans", jpeg({}, scan.repeated(5000))},
            {"a JPEG with comments", jpeg(comment.repeated(30'000))},
            {"a PNG whose rows go on", png(8, 8, 64 << 20)}};
}

} // namespace picturefiles

/*
 * Turns a source into a path and a path into an image of exactly the size asked for. `pathOf`
 * sorts out the kinds of source; `draw` then renders SVG directly at the final size, while other
 * formats go through `open` and an image reader that checks their size before decoding. Failures
 * come back as null images. `tinted` and `patternTile` build on the drawn result.
 */
#include "UI/Theme/Artwork.h"

#include <QBuffer>
#include <QCache>
#include <QFile>
#include <QImageReader>
#include <QMutex>
#include <QPainter>
#include <QSvgRenderer>
#include <QUrl>

#include <algorithm>
#include <cmath>
#include <memory>

namespace {

//! Larger pictures are refused before they are decoded.
constexpr qint64 mostPixels = 40'000'000;

QRectF placed(QSizeF picture, QSize pixels, Qt::AspectRatioMode fit) {
    // Expanding gives negative offsets. A 100 x 50 picture in 200 x 200 pixels lands at (0, 50)
    // when kept whole, and as 400 x 200 at (-100, 0) when it must cover.
    const QSizeF size = picture.scaled(pixels, fit);
    return {(pixels.width() - size.width()) / 2, (pixels.height() - size.height()) / 2, size.width(),
            size.height()};
}

QImage empty(QSize pixels) {
    QImage picture(pixels, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    return picture;
}

constexpr QLatin1String heldMark("data:image/png;base64,");

std::unique_ptr<QIODevice> open(const QString& path) {
    // Neither device is opened here, as QImageReader does that itself. The reader doesn't own the
    // device, so the caller must keep it for as long as the reader is used.
    if (!Artwork::isHeld(path)) return std::make_unique<QFile>(path);
    auto buffer = std::make_unique<QBuffer>();
    buffer->setData(QByteArray::fromBase64(QStringView(path).mid(heldMark.size()).toLatin1()));
    return buffer;
}

} // namespace

bool Artwork::isHeld(const QString& path) { return path.startsWith(heldMark); }

QString Artwork::held(const QImage& picture) {
    QBuffer png;
    if (picture.isNull() || !picture.save(&png, "PNG")) return {};
    return heldMark + QLatin1String(png.data().toBase64());
}

QSize Artwork::sizeOf(const QString& path) {
    const auto data = open(path);
    return QImageReader(data.get()).size();
}

QString Artwork::pathOf(const QString& source) {
    // Held pictures must be let through first: `data` is a scheme too and would be refused further
    // down.
    if (source.isEmpty() || isHeld(source)) return source;
    if (source.startsWith(u':') || source.startsWith(u'/')) return source;
    const QUrl url(source);
    if (url.scheme() == QLatin1String("qrc")) return u':' + url.path();
    if (url.isLocalFile()) return url.toLocalFile();
    if (!url.scheme().isEmpty()) return {};
    // `ui/back` becomes `:/assets/ui/back.svg`.
    return QStringLiteral(":/assets/%1.svg").arg(source);
}

QImage Artwork::draw(const QString& path, QSize pixels, Qt::AspectRatioMode fit) {
    if (pixels.isEmpty() || (!isHeld(path) && !QFile::exists(path))) return {};
    if (path.endsWith(QLatin1String(".svg"))) {
        QSvgRenderer svg(path);
        if (!svg.isValid()) return {};
        QImage picture = empty(pixels);
        QPainter painter(&picture);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        svg.render(&painter, placed(svg.viewBoxF().size(), pixels, fit));
        return picture;
    }

    const auto data = open(path);
    QImageReader reader(data.get());
    reader.setAutoTransform(true);
    reader.setDecideFormatFromContent(true);
    const QSize size = reader.size();
    // An unknown size counts as empty and is refused too. The product needs 64 bits: 50000 x 50000
    // is beyond an int.
    if (size.isEmpty() || qint64(size.width()) * size.height() > mostPixels) return {};
    // Decoders such as JPEG's are much faster when they may drop detail at once
    const QSize wanted = size.scaled(pixels, fit);
    // Twice the final size leaves enough detail for the smooth scaling below. A 4000 x 3000 photo
    // for 400 x 400 pixels is read at 800 x 600.
    if (wanted.width() * 2 < size.width()) reader.setScaledSize(wanted * 2);
    const QImage read = reader.read();
    if (read.isNull()) return {};
    QImage picture = empty(pixels);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    if (fit == Qt::KeepAspectRatioByExpanding) {
        painter.drawImage(0, 0, covering(read, pixels));
        return picture;
    }
    // Uses the size of what was read, as the automatic transform may have swapped width and
    // height.
    const QRectF place = placed(read.size(), pixels, fit);
    // A very flat picture, such as 1000 x 1 for 100 x 100 pixels, would round to no rows at all
    // and scale to nothing.
    painter.drawImage(place.topLeft(), read.scaled(place.size().toSize().expandedTo({1, 1}),
                                                   Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
    return picture;
}

QImage Artwork::covering(const QImage& picture, QSize pixels) {
    // Cut first: a thin strip would grow huge
    const QSize part = pixels.scaled(picture.size(), Qt::KeepAspectRatio).expandedTo({1, 1});
    // For 50 x 50 pixels, a 400 x 100 picture gives a part of 100 x 100 with its corner at (150,
    // 0).
    const QPoint corner((picture.width() - part.width()) / 2, (picture.height() - part.height()) / 2);
    return picture.copy({corner, part}).scaled(pixels, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QImage Artwork::tinted(QImage picture, const QColor& colour) {
    if (picture.isNull()) return picture;
    QPainter painter(&picture);
    // Keeps the picture's alpha and multiplies it with the colour's own, so a faint colour gives a
    // faint shape.
    painter.setCompositionMode(QPainter::CompositionMode_SourceIn);
    painter.fillRect(picture.rect(), colour);
    return picture;
}

QImage Artwork::patternTile(const QColor& colour, qreal scale) {
    const int side = std::max(1, int(std::lround(240 * scale)));
    // Most surfaces ask for the same few; several threads draw them
    static QMutex mutex;
    static QCache<std::pair<int, QRgb>, QImage> tiles(20);
    // Held while drawing as well, so a second thread that wants the same tile waits and then finds
    // it. Images are returned by value because the cache may delete its own at the next insert.
    const QMutexLocker lock(&mutex);
    const std::pair key(side, colour.rgba());
    if (const QImage* known = tiles.object(key)) return *known;
    const QImage tile = tinted(draw(QStringLiteral(":/assets/patterns/girih.svg"), {side, side}), colour);
    tiles.insert(key, new QImage(tile));
    return tile;
}

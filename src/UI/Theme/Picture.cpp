/*
 * Paints pictures, round portraits, the ring of a running turn and the ground behind everything.
 * Each item's painting is a function that holds copies of the settings and never the item itself,
 * so it doesn't depend on what happens to the item later. It gets a format with pixel size, margin
 * and scale and returns a finished image. `pictureKey` names the result, so whatever an item's
 * settings change in the image has to show up in its key. `drawsInBackground` singles out sources
 * that lie outside the built-in resources.
 */
#include "UI/Theme/Picture.h"

#include "UI/Theme/Artwork.h"
#include "UI/Theme/Shadow.h"
#include "UI/Theme/Theme.h"

#include <QCryptographicHash>
#include <QFileInfo>
#include <QPainter>
#include <QPainterPath>

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

//! Names a file's present contents, so that a picture which was replaced is read again.
QByteArray fileKey(const QString& path) {
    // Resources don't change while the app runs, so their path is enough. A held picture is its
    // own path and may be very long, hence the hash; other files add their time of change.
    if (path.startsWith(u':')) return path.toUtf8();
    if (Artwork::isHeld(path)) return QCryptographicHash::hash(path.toLatin1(), QCryptographicHash::Sha1);
    const QFileInfo file(path);
    return path.toUtf8() + '|' + QByteArray::number(file.lastModified().toMSecsSinceEpoch());
}

bool isOutsideFile(const QString& source) {
    const QString path = Artwork::pathOf(source);
    // Held pictures count as outside too, since they have to be decoded from their text.
    return !path.isEmpty() && !path.startsWith(u':');
}

// Includes the alpha: opaque red gives `|ffff0000`.
QByteArray colourKey(const QColor& colour) { return '|' + QByteArray::number(colour.rgba(), 16); }

QImage transparent(QSize pixels) {
    QImage picture(pixels, QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);
    return picture;
}

void drawPortrait(QPainter& painter, const QRectF& circle, const QString& path, const QImage& given) {
    const QSize pixels = circle.size().toSize().expandedTo({1, 1});
    // A given image wins over the path, and the default avatar steps in when neither yields a
    // face.
    QImage face = given.isNull() ? Artwork::draw(path, pixels, Qt::KeepAspectRatioByExpanding)
                                 : Artwork::covering(given, pixels);
    if (face.isNull()) face = Artwork::draw(QStringLiteral(":/assets/avatars/default.svg"), pixels);
    QBrush brush(face);
    // A texture brush starts at the painter's origin, not at the shape, so it has to be moved to
    // the circle. Filling an ellipse with it gives smooth edges.
    brush.setTransform(QTransform::fromTranslate(circle.left(), circle.top()));
    painter.setPen(Qt::NoPen);
    painter.setBrush(brush);
    painter.drawEllipse(circle);
}

} // namespace

void Picture::setSource(const QString& value) {
    if (change(source_, value)) emit sourceChanged();
}
void Picture::setTint(const QColor& value) {
    if (change(tint_, value)) emit tintChanged();
}
void Picture::setMirror(bool value) {
    if (change(mirror_, value)) emit mirrorChanged();
}
void Picture::setCrop(bool value) {
    if (change(crop_, value)) emit cropChanged();
}
void Picture::setRadius(qreal value) {
    if (change(radius_, value)) emit radiusChanged();
}

QByteArray Picture::pictureKey() const {
    // The first letter keeps a picture and a portrait of the same file apart.
    return 'p' + fileKey(Artwork::pathOf(source_)) + colourKey(tint_) + (mirror_ ? 'm' : '-') +
           (crop_ ? 'c' : '-') + (antialiasing() ? 'a' : '-') + QByteArray::number(radius_);
}

bool Picture::drawsInBackground() const { return later_ || isOutsideFile(source_); }

PictureItem::Painting Picture::painting() const {
    return [path = Artwork::pathOf(source_), tint = tint_, mirror = mirror_, crop = crop_,
            radius = radius_](const Format& format) {
        const int rim = format.margin;
        // The margin lies on both sides: 104 pixels with a margin of 2 leave 100 for the picture.
        const QSize pixels = format.pixels - 2 * QSize(rim, rim);
        QImage picture =
            Artwork::draw(path, pixels, crop ? Qt::KeepAspectRatioByExpanding : Qt::KeepAspectRatio);
        if (picture.isNull()) return picture;
        if (tint.alpha() > 0) picture = Artwork::tinted(picture, tint);
        if (mirror) picture = picture.mirrored(true, false);
        // Without rounding and margin the picture already has its final size, so the second image
        // is spared.
        if (radius <= 0 && rim == 0) return picture;
        QImage cut = transparent(format.pixels);
        QPainter painter(&cut);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.translate(rim, rim);
        // The brush follows the painter's translation, so picture and rectangle start at the same
        // corner. With a radius of 0 this still leaves the transparent margin around the picture.
        painter.setBrush(picture);
        painter.drawRoundedRect(picture.rect(), radius * format.scale, radius * format.scale);
        return cut;
    };
}

void Portrait::setSource(const QString& value) {
    if (change(source_, value)) emit sourceChanged();
}
void Portrait::setRingColor(const QColor& value) {
    if (change(ringColor_, value)) emit ringColorChanged();
}

void Portrait::setPicture(const QImage& picture) {
    // Takes precedence over the source for as long as it isn't null.
    picture_ = picture;
    redraw();
}

QByteArray Portrait::pictureKey() const {
    const QByteArray face =
        picture_.isNull() ? fileKey(Artwork::pathOf(source_)) : '#' + QByteArray::number(picture_.cacheKey());
    return 'r' + face + colourKey(ringColor_);
}

bool Portrait::drawsInBackground() const { return picture_.isNull() && isOutsideFile(source_); }

// Must be the same shadow level that `paintingOf` casts, or the room around the disc doesn't fit
// the shadow.
qreal Portrait::overhang() const { return Shadow::ofLevel(1).reach(); }

PictureItem::Painting Portrait::paintingOf(const QString& source, const QImage& given) const {
    return [path = Artwork::pathOf(source), given, ring = ringColor_](const Format& format) {
        QImage picture = transparent(format.pixels);
        const int in = format.margin;
        const QRectF disc = QRectF(picture.rect()).adjusted(in, in, -in, -in);
        // The shadow comes first, so that the disc covers its inner part.
        Shadow::ofLevel(1).cast(picture, disc, disc.width() / 2, format.scale);
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(ring.darker(135));
        painter.drawEllipse(disc);
        QLinearGradient light(0, disc.top(), 0, disc.center().y());
        light.setColorAt(0, ring.lighter(130));
        light.setColorAt(1, ring);
        painter.setBrush(light);
        // Ends 2 % above the darker disc, which stays visible as a lip at the bottom: 2 pixels on
        // a disc of 100. The gradient ends at the centre, and below it the plain ring colour goes
        // on.
        painter.drawEllipse(disc.adjusted(0, 0, 0, -0.02 * disc.height()));
        // The ring is 5.5 % of the disc wide but at least one pixel, so a disc of 100 pixels
        // leaves 89 for the face.
        const qreal width = std::max(1.0, 0.055 * disc.width());
        drawPortrait(painter, disc.adjusted(width, width, -width, -width), path, given);
        return picture;
    };
}

void TurnRing::setRemaining(qreal value) {
    // Each step is a new picture; a hundredth is a few pixels of the arc
    constexpr qreal steps = 100;
    // Rounds up, so a sliver of time still shows: 0.001 becomes 0.01, and only zero gives an empty
    // ring. The small subtraction catches floating-point error, as 0.07 * 100 comes out just above
    // 7 and would otherwise become 0.08.
    if (change(remaining_, std::ceil(std::clamp(value, 0.0, 1.0) * steps - 1e-6) / steps))
        emit remainingChanged();
}

PictureItem::Painting TurnRing::painting() const {
    return [remaining = remaining_](const Format& format) {
        const qreal scale = format.scale;
        QImage picture = transparent(format.pixels);
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setPen(Qt::NoPen);
        painter.setBrush(QColor(0x0D, 0x0B, 0x20, 0x99));
        const qreal band = 14 * scale;
        // Two ellipses in one path leave a ring, because the path's default odd-even rule keeps
        // the inner one unfilled.
        QPainterPath disc;
        disc.addEllipse(picture.rect());
        disc.addEllipse(QRectF(picture.rect()).adjusted(band, band, -band, -band));
        painter.drawPath(disc);
        const Theme& theme = Theme::tokens();
        // The limits belong to the calmer colour: exactly 0.2 is saffron and exactly 0.5 is
        // pistachio.
        const QColor colour = remaining < 0.2   ? theme.pomegranate
                              : remaining < 0.5 ? theme.saffron
                                                : theme.pistachio;
        const qreal pen = 10 * scale;
        painter.setPen(QPen(colour, pen, Qt::SolidLine, Qt::RoundCap));
        // Puts the middle of the stroke 5 + 2 = 7 units from the edge, the middle of the 14 unit
        // band, with 2 units free on each side.
        const qreal in = pen / 2 + 2 * scale;
        if (remaining > 0)
            painter.drawArc(QRectF(picture.rect()).adjusted(in, in, -in, -in), 90 * 16,
                            int(remaining * 360 * 16));
        return picture;
    };
}

void Ground::setWholeHeight(qreal height) {
    if (change(wholeHeight_, height)) emit shapeChanged();
}

void Ground::setFade(qreal fade) {
    if (change(fade_, fade)) emit shapeChanged();
}

QByteArray Ground::pictureKey() const {
    return "ground " + QByteArray::number(wholeHeight_) + ' ' + QByteArray::number(fade_);
}

static QImage fadedAtItsEnd(const QImage& picture, double rows) {
    // The ground is drawn without an alpha channel, so it needs one before it can fade.
    QImage faded = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QLinearGradient strength(0, picture.height() - rows, 0, picture.height());
    strength.setColorAt(0, Qt::black);
    strength.setColorAt(1, Qt::transparent);
    QPainter painter(&faded);
    // Multiplies the picture by the gradient's alpha; its colours don't matter. With 1000 rows and
    // a fade of 200, rows down to 800 stay whole and row 900 has half strength.
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.fillRect(faded.rect(), strength);
    return faded;
}

PictureItem::Painting Ground::painting() const {
    return [wholeHeight = wholeHeight_, fade = fade_](const Format& format) {
        const QSize pixels = format.pixels;
        // An item lower than the whole ground shows its top part: 200 rows of 1080 get the first
        // 200 rows of the long gradient, not a squeezed one.
        const int wholeRows = std::max(pixels.height(), int(std::lround(wholeHeight * format.scale)));
        const Theme& theme = Theme::tokens();

        // Two million pixels stand between the start and the first frame, so this is one plain pass
        QImage column(1, wholeRows, QImage::Format_RGB32);
        QLinearGradient night(0, 0, 0, wholeRows);
        night.setColorAt(0, theme.night700);
        night.setColorAt(0.45, theme.night800);
        night.setColorAt(1, theme.night900);
        // The painter is a temporary and ends with this statement, so the column can be read
        // below.
        QPainter(&column).fillRect(column.rect(), night);

        // The glow is round: its middle row tells all. It is 1800 x 1500 units large, at 55 %
        constexpr int steps = 128;
        const QImage glow =
            Artwork::draw(QStringLiteral(":/assets/parts/glow-violet.svg"), {2 * steps, 2 * steps});
        // One entry per ring from the centre outwards. The last stays transparent, and without the
        // glow picture all do, which leaves the plain gradient.
        std::vector<QRgb> light(steps + 1, 0);
        for (int i = 0; i < steps && !glow.isNull(); ++i) {
            const QRgb full = glow.pixelColor(steps + i, steps).rgba();
            light[size_t(i)] = qRgba(qRed(full), qGreen(full), qBlue(full), int(qAlpha(full) * 0.55));
        }

        QImage picture(pixels, QImage::Format_RGB32);
        // Pixels per ring step. They differ in the two directions, so the round glow becomes an
        // ellipse; its centre lies on the top edge and only its lower half shows.
        const double across = 900 * format.scale / steps;
        const double down = 750 * format.scale / steps;
        const int centre = pixels.width() / 2;
        for (int y = 0; y < pixels.height(); ++y) {
            auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
            const QRgb base = column.pixel(0, y);
            std::fill_n(line, pixels.width(), base);
            // From the outermost ring inwards, each as one run of equal pixels
            const double dy = y / down;
            int left = std::max(0, int(centre - steps * across));
            for (int ring = steps - 1; ring >= dy; --ring) {
                // Pythagoras gives half the ring's width in this row. Rings beyond the item's edge
                // are clamped to 0 and give empty runs.
                const int next = std::max(0, int(centre - std::sqrt(ring * ring - dy * dy) * across));
                const QRgb lit = light[size_t(ring)];
                const int a = qAlpha(lit);
                const auto mix = [a](int under, int over) {
                    // Adding 127 rounds to the nearest value instead of down.
                    return (under * (255 - a) + over * a + 127) / 255;
                };
                const QRgb shade = qRgb(mix(qRed(base), qRed(lit)), mix(qGreen(base), qGreen(lit)),
                                        mix(qBlue(base), qBlue(lit)));
                std::fill(line + left, line + next, shade);
                // The same run mirrored on the right, so each ring is worked out once for both
                // sides.
                std::fill(line + pixels.width() - next, line + pixels.width() - left, shade);
                left = next;
                // The last ring that reaches this row also fills the gap between its two runs.
                if (ring - 1 < dy) std::fill(line + left, line + pixels.width() - left, shade);
            }
        }

        QColor lines = theme.turquoiseLight;
        lines.setAlphaF(0.065f);
        const QImage tile = Artwork::patternTile(lines, format.scale);
        QPainter painter(&picture);
        // Centres the tiles and starts one tile early to cover the left edge. With 1000 pixels and
        // tiles of 240 the first lies at 40 / 2 - 240 = -220, the next at 20, and both edges show
        // 20 pixels of a cut tile.
        const int middle = pixels.width() % tile.width() / 2 - tile.width();
        for (int y = 0; y < pixels.height(); y += tile.height())
            for (int x = middle; x < pixels.width(); x += tile.width())
                painter.drawImage(x, y, tile);
        // The painter must be done with the picture before it is read for the fade or returned.
        painter.end();
        return fade > 0 ? fadedAtItsEnd(picture, fade * format.scale) : picture;
    };
}

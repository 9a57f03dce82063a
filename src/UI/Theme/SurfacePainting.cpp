#include "UI/Theme/SurfacePainting.h"

#include "UI/Theme/Artwork.h"
#include "UI/Theme/Shadow.h"

#include <QPainter>
#include <QPainterPath>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

namespace {

//! A rounded rectangle, of which one lower corner may be sharper than the rest.
QPainterPath plate(const QRectF& box, qreal radius, qint32 corner, qreal sharpRadius) {
    const qreal most = std::min(box.width(), box.height()) / 2;
    radius = std::clamp(radius, 0.0, most);
    QPainterPath path;
    if (corner == SurfaceLook::NoCorner) {
        path.addRoundedRect(box, radius, radius);
        return path;
    }
    const qreal sharp = std::clamp(sharpRadius, 0.0, most);
    const qreal left = corner == SurfaceLook::BottomLeft ? sharp : radius;
    const qreal right = corner == SurfaceLook::BottomRight ? sharp : radius;
    const auto arc = [&path](qreal x, qreal y, qreal r, qreal from) {
        path.arcTo(QRectF(x, y, 2 * r, 2 * r), from, 90);
    };
    path.moveTo(box.right(), box.top() + radius);
    arc(box.right() - 2 * radius, box.top(), radius, 0);
    arc(box.left(), box.top(), radius, 90);
    arc(box.left(), box.bottom() - 2 * left, left, 180);
    arc(box.right() - 2 * right, box.bottom() - 2 * right, right, 270);
    path.closeSubpath();
    return path;
}

//! Repeats the middle column of a narrow picture until it has the full width. All but the corners of a plate
//! is the same from left to right, so only they need drawing.
QImage widened(const QImage& narrow, int width) {
    QImage wide(width, narrow.height(), narrow.format());
    const int left = narrow.width() / 2;
    const int right = narrow.width() - left;
    for (int y = 0; y < narrow.height(); ++y) {
        const auto* from = reinterpret_cast<const QRgb*>(narrow.constScanLine(y));
        auto* to = reinterpret_cast<QRgb*>(wide.scanLine(y));
        std::copy_n(from, left, to);
        std::fill(to + left, to + width - right, from[left]);
        std::copy_n(from + left, right, to + width - right);
    }
    return wide;
}

} // namespace

qreal SurfaceLook::shadowReach() const { return Shadow::ofLevel(elevation).reach(); }

QImage SurfaceLook::paint(QSize pixels, int margin, qreal scale) const {
    const int corner = margin + int(std::ceil((radius + 12) * scale)) + 2;
    const int drawnWidth = std::min(pixels.width(), 2 * corner + 2);

    QImage picture(drawnWidth, pixels.height(), QImage::Format_ARGB32_Premultiplied);
    picture.fill(Qt::transparent);

    // Straight sides lie on whole pixels, or they blur
    const auto snapped = [scale](qreal length) {
        return length > 0 ? std::max(1.0, std::round(length * scale)) : 0.0;
    };
    const qreal r = radius * scale;
    const qreal sharp = sharpRadius * scale;
    const QRectF box = QRectF(0, 0, drawnWidth, pixels.height()).adjusted(margin, margin, -margin, -margin);

    Shadow::ofLevel(elevation).cast(picture, box, r, scale);

    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    const QRectF body = box.adjusted(0, snapped(sink), 0, 0);
    const QRectF front = body.adjusted(0, snapped(lipHeight), 0, -snapped(edgeHeight));
    if (front != body) {
        painter.setBrush(QColor::fromRgba(edge));
        painter.drawPath(plate(body, r, NoCorner, 0));
    }
    QLinearGradient gradient(0, front.top(), 0, front.bottom());
    gradient.setColorAt(0, QColor::fromRgba(top));
    gradient.setColorAt(0.5, QColor::fromRgba(face));
    painter.setBrush(top == face ? QBrush(QColor::fromRgba(face)) : QBrush(gradient));
    const QPainterPath frontPath = plate(front, r, sharpCorner, sharp);
    painter.drawPath(frontPath);

    if (sheen) {
        const qreal in = snapped(6);
        const qreal height = std::min(0.42 * front.height(), 1.6 * r);
        const QRectF shine(front.left() + in, front.top() + in, front.width() - 2 * in, height);
        QLinearGradient light(0, shine.top(), 0, shine.bottom());
        light.setColorAt(0, QColor(255, 255, 255, 64));
        light.setColorAt(1, QColor(255, 255, 255, 10));
        painter.setBrush(light);
        painter.drawPath(plate(shine, r - in, NoCorner, 0));
    }
    if (borderWidth > 0) {
        const qreal pen = std::max(1.0, borderWidth * scale);
        painter.setPen(QPen(QColor::fromRgba(border), pen));
        painter.setBrush(Qt::NoBrush);
        const qreal half = pen / 2;
        painter.drawPath(plate(body.adjusted(half, half, -half, -half), r - half, sharpCorner, sharp - half));
    }
    painter.end();

    if (drawnWidth < pixels.width()) picture = widened(picture, pixels.width());
    if (qAlpha(pattern)) {
        const QRectF wide(front.left(), front.top(), pixels.width() - 2 * margin, front.height());
        QPainter over(&picture);
        over.setRenderHint(QPainter::Antialiasing);
        QBrush lines(Artwork::patternTile(QColor::fromRgba(pattern), scale));
        lines.setTransform(QTransform::fromTranslate(wide.left(), wide.top()));
        over.fillPath(plate(wide, r, sharpCorner, sharp), lines);
    }
    return picture;
}

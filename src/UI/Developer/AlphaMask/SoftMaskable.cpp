/*
 * Works out which masks above a picture apply to it and multiplies its pixels by what they let
 * through. Refresh compares the newly resolved cuts with the stored ones and hands the picture a
 * finishing step only when they differ. That step runs cut, which maps each visible pixel into the
 * mask's graphic, samples the alpha there and asks AlphaMask::passes how much remains.
 */
#include "UI/Developer/AlphaMask/SoftMaskable.h"

#include "UI/Developer/AlphaMask/GraphicCopy.h"

#include <algorithm>
#include <cmath>

namespace Velk::UI {

SoftMaskable::SoftMaskable(PictureItem* picture) : QObject(picture), m_picture(picture) {}

// Masks that share a picture get the same object, so its cuts are resolved together. The picture
// owns it as a child.
SoftMaskable* SoftMaskable::of(PictureItem* picture) {
    auto* known = picture->findChild<SoftMaskable*>(QString(), Qt::FindDirectChildrenOnly);
    return known ? known : new SoftMaskable(picture);
}

bool SoftMaskable::Cut::operator==(const Cut& other) const {
    return mask.get() == other.mask.get() && toMask == other.toMask && shape == other.shape &&
           threshold == other.threshold && softness == other.softness && reverse == other.reverse &&
           isSoft == other.isSoft;
}

std::vector<SoftMaskable::Cut> SoftMaskable::ResolveMasks() const {
    // Scales first, then shifts by the margin: at scale 2 and margin 10, the item's point 5, 5 is
    // pixel 20, 20.
    const auto toPixels = [](const PictureItem::Format& format) {
        return QTransform::fromScale(format.scale, format.scale) *
               QTransform::fromTranslate(format.margin, format.margin);
    };
    std::vector<Cut> cuts;
    bool isInnermost = true;
    const auto* copy = qobject_cast<const GraphicCopy*>(m_picture);
    const QQuickItem* drawn = copy ? copy->graphic() : m_picture;
    // What lies in a copy is cut with that by the masks further out
    for (const QQuickItem* item = drawn->parentItem(); item && !GraphicCopy::isReplaced(item);
         item = item->parentItem()) {
        const auto* object = qobject_cast<const host::SceneObject*>(item);
        auto* mask = object ? object->component<AlphaMask>() : nullptr;
        if (!mask || !mask->isShown() || !mask->Graphic()) continue;
        const bool isSoft = mask->UsesSoftChildPath();
        const bool isOwnGraphic = mask->Graphic() == m_picture;
        // A soft mask leaves alone what is or has a mask of its own
        if (!isSoft || (isInnermost && !isOwnGraphic)) {
            const PictureItem* graphic = mask->Graphic();
            // Goes from pixels to the picture's item, on to the graphic's item and to its pixels.
            // The cache key stands for the shape, so a redrawn graphic makes the cuts differ even
            // if nothing moved.
            cuts.push_back({mask,
                            toPixels(m_picture->drawnFormat()).inverted() *
                                m_picture->itemTransform(const_cast<PictureItem*>(graphic), nullptr) *
                                toPixels(graphic->drawnFormat()),
                            graphic->drawnPicture().cacheKey(), mask->AlphaThreshold(), mask->Softness(),
                            mask->Reverse(), isSoft});
        }
        // Set even if the mask was left out above. A soft mask's own graphic therefore escapes
        // soft masks further out as well, while hard ones still cut it.
        isInnermost = false;
    }
    return cuts;
}

void SoftMaskable::Refresh() {
    auto cuts = ResolveMasks();
    // Must come before the comparison: a new copy without masks has empty cuts on both sides, and
    // returning first would leave its graphic replaced.
    if (auto* copy = qobject_cast<GraphicCopy*>(m_picture); copy && cuts.empty()) copy->giveBack();
    if (cuts == m_cuts) return;
    m_cuts = std::move(cuts);
    if (m_cuts.empty())
        m_picture->setFinish({});
    else
        m_picture->setFinish([this](QImage& picture, const PictureItem::Format&) { cut(picture); });
}

//! The alpha between the pixels around a point, 0 outside the item that the picture belongs to.
static float alphaAt(const QImage& picture, int margin, QPointF point) {
    // Pixel centres lie at halves, so 10.5 falls exactly on column 10, and 11 halfway between
    // columns 10 and 11.
    const qreal x = point.x() - 0.5, y = point.y() - 0.5;
    const int left = int(std::floor(x)), top = int(std::floor(y));
    const auto across = float(x - left), down = float(y - top);
    // Outside the item nothing is read. A null picture has no valid column at all, so it yields 0
    // everywhere.
    const auto alpha = [&](int column, int row) {
        if (column < margin || row < margin || column >= picture.width() - margin ||
            row >= picture.height() - margin)
            return 0.f;
        return float(qAlpha(picture.pixel(column, row))) / 255;
    };
    const auto between = [](float a, float b, float part) { return part > 0 ? a + (b - a) * part : a; };
    return between(between(alpha(left, top), alpha(left + 1, top), across),
                   between(alpha(left, top + 1), alpha(left + 1, top + 1), across), down);
}

void SoftMaskable::cut(QImage& picture) const {
    // Each cut works on the result of the one before, so a pixel stays whole only if every mask
    // passes it fully.
    for (const Cut& cut : m_cuts) {
        if (!cut.mask || !cut.mask->Graphic()) continue;
        const QImage& shape = cut.mask->Graphic()->drawnPicture();
        const int margin = cut.mask->Graphic()->drawnFormat().margin;
        for (int y = 0; y < picture.height(); ++y) {
            auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
            for (int x = 0; x < picture.width(); ++x) {
                if (qAlpha(line[x]) == 0) continue;
                const float alpha = alphaAt(shape, margin, cut.toMask.map(QPointF(x + 0.5, y + 0.5)));
                const int part = int(std::lround(cut.mask->passes(alpha) * 255));
                // Adding 127 rounds to the nearest value: 200 at part 128 becomes 100, and part
                // 255 changes nothing. Colours shrink along with alpha, as premultiplied pixels
                // need.
                const auto scaled = [part](int value) { return (value * part + 127) / 255; };
                line[x] = qRgba(scaled(qRed(line[x])), scaled(qGreen(line[x])), scaled(qBlue(line[x])),
                                scaled(qAlpha(line[x])));
            }
        }
    }
}

} // namespace Velk::UI

/*
 * Holds a mask's settings, finds the pictures to cut below its object and tells them when to work
 * out their cuts again. The cutting itself is done by SoftMaskable, which reads the settings from
 * here and calls passes for the pixels. A change of mode, direction or graphic goes through
 * Refresh, while threshold and softness only need updateMaskables.
 */
#include "UI/Developer/AlphaMask/AlphaMask.h"

#include "UI/Developer/AlphaMask/GraphicCopy.h"
#include "UI/Developer/AlphaMask/SoftMaskable.h"
#include "UI/Theme/Picture.h"
#include "UI/Theme/Surface.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Velk::UI {

// Allows a millionth of the larger value: 0.5 and 0.5000004 count as equal. The tiny second bound
// matters only right next to 0.
static bool isNearly(float a, float b) {
    return std::abs(a - b) <
           std::max(1e-6f * std::max(std::abs(a), std::abs(b)), 8 * std::numeric_limits<float>::denorm_min());
}

void AlphaMask::SetMode(MaskMode mode) {
    if (std::exchange(m_mode, mode) != mode) Refresh();
}

void AlphaMask::SetReverse(bool reverse) {
    if (std::exchange(m_reverse, reverse) != reverse) Refresh();
}

void AlphaMask::SetThreshold(float threshold) {
    threshold = std::clamp(threshold, 0.f, 1.f);
    if (isNearly(threshold, m_alphaThreshold)) return;
    m_alphaThreshold = threshold;
    updateMaskables();
}

void AlphaMask::SetSoftness(float softness) {
    softness = std::clamp(softness, 0.f, 1.f);
    if (isNearly(softness, m_softness)) return;
    m_softness = softness;
    updateMaskables();
}

void AlphaMask::SetShowMaskGraphic(bool show) {
    if (std::exchange(m_showMaskGraphic, show) != show) Refresh();
}

void AlphaMask::setGraphic(PictureItem* graphic) {
    if (graphic == m_graphic) return;
    m_graphic = graphic;
    Refresh();
}

// Stores everything before the single Refresh, so that no picture is cut by a mixture of old and
// new settings.
void AlphaMask::Configure(MaskMode mode, float threshold, float softAmount, bool reverseMode,
                          bool showGraphic) {
    m_mode = mode;
    m_reverse = reverseMode;
    m_showMaskGraphic = showGraphic;
    m_alphaThreshold = std::clamp(threshold, 0.f, 1.f);
    m_softness = std::clamp(softAmount, 0.f, 1.f);
    Refresh();
}

AlphaMask::ImageType AlphaMask::GetImageType() const {
    if (qobject_cast<const Surface*>(Graphic())) return ImageType::Sliced;
    return qobject_cast<const TurnRing*>(Graphic()) ? ImageType::Filled : ImageType::Simple;
}

QRectF AlphaMask::GetSpriteTextureRect() const {
    if (!HasSprite()) return {};
    // The margin lies on all four sides: 100 by 100 pixels with margin 10 give 10, 10, 80, 80, and
    // in GetMaskUvRect 0.1, 0.1, 0.8, 0.8.
    const int margin = m_graphic->drawnFormat().margin;
    return m_graphic->drawnPicture().rect().adjusted(margin, margin, -margin, -margin);
}

QRectF AlphaMask::GetMaskUvRect() const {
    if (!HasSprite()) return {0, 0, 1, 1};
    const QSizeF whole = m_graphic->drawnPicture().size();
    return QTransform::fromScale(1 / whole.width(), 1 / whole.height()).mapRect(GetSpriteTextureRect());
}

QVector4D AlphaMask::GetSpriteBorder() const {
    const auto* plate = qobject_cast<const Surface*>(Graphic());
    if (!plate || !HasSprite()) return {};
    // Corners end at half the plate: radius 30 on 40 by 100 counts as 20, which is 40 pixels at
    // scale 2.
    const qreal radius = std::min({plate->radius(), plate->width() / 2, plate->height() / 2});
    const auto corner = float(radius * plate->drawnFormat().scale);
    return {corner, corner, corner, corner};
}

QVector4D AlphaMask::GetMaskImageInfo() const {
    if (!HasSprite()) return {};
    const QVector4D border = GetSpriteBorder();
    return {float(GetImageType()), float(m_graphic->drawnFormat().scale), border.x(), border.y()};
}

float AlphaMask::passes(float alpha) const {
    // With threshold 0.5 and softness 0.2, alpha 0.4 gives 0, 0.5 gives 0.5 and 0.6 gives 1.
    // Softness 0 takes the plain comparison, which avoids dividing by zero; a threshold of 0 then
    // passes even alpha 0.
    const float soft = UsesSoftChildPath() ? m_softness : 0;
    const float shown = soft > 0 ? std::clamp((alpha - m_alphaThreshold) / soft + 0.5f, 0.f, 1.f)
                                 : float(alpha >= m_alphaThreshold);
    return m_reverse ? 1 - shown : shown;
}

void AlphaMask::Refresh() {
    applyVisibility();
    if (isShown()) adoptPictures(object());
    updateMaskables();
}

//! The graphic keeps being drawn, unseen: its alpha is needed.
void AlphaMask::applyVisibility() {
    if (!m_graphic) return;
    constexpr qreal seen = 0.001;
    // Remembered only while it can be seen; otherwise a second call would store the 0 set below
    // and lose the real opacity.
    if (m_graphic->opacity() > seen) m_shownOpacity = m_graphic->opacity();
    m_graphic->setOpacity(m_showMaskGraphic ? m_shownOpacity : 0);
}

void AlphaMask::adoptPictures(QQuickItem* below) {
    const auto children = below->childItems();
    for (QQuickItem* child : children) {
        auto* picture = qobject_cast<PictureItem*>(child);
        // A layer only shows what other items draw
        const bool needsCopy = !picture && m_graphic && child->flags() & QQuickItem::ItemHasContents &&
                               !child->inherits("QQuickShaderEffectSource");
        if (needsCopy) picture = GraphicCopy::replace(child);
        if (picture) {
            const QPointer<SoftMaskable> maskable = SoftMaskable::of(picture);
            if (!m_maskables.contains(maskable)) m_maskables.append(maskable);
        }
        // A copy already shows its children in one piece, so the search goes on only below items
        // that need none.
        if (!needsCopy) adoptPictures(child);
    }
}

void AlphaMask::updateMaskables() {
    m_maskables.removeIf([](const auto& maskable) { return !maskable; });
    for (const auto& maskable : std::as_const(m_maskables))
        maskable->Refresh();
}

// ResolveMasks passes over masks that are not shown, so the pictures have to resolve their cuts
// again.
void AlphaMask::onHidden() { updateMaskables(); }

void AlphaMask::onLateFrame() {
    // The soft path takes in new pictures only through Refresh. Doing this each frame is
    // affordable because SoftMaskable::Refresh stops when its cuts are unchanged.
    if (!UsesSoftChildPath())
        adoptPictures(object()); // a hard mask lets nothing through, however new it is
    else if (!RefreshOnTransformChange)
        return;
    updateMaskables();
}

} // namespace Velk::UI

#include "UI/AlphaMask/AlphaMask.h"

#include "UI/AlphaMask/SoftMaskable.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Velk::UI {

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

void AlphaMask::Configure(MaskMode mode, float threshold, float softAmount, bool reverseMode,
                          bool showGraphic) {
    m_mode = mode;
    m_reverse = reverseMode;
    m_showMaskGraphic = showGraphic;
    m_alphaThreshold = std::clamp(threshold, 0.f, 1.f);
    m_softness = std::clamp(softAmount, 0.f, 1.f);
    Refresh();
}

float AlphaMask::passes(float alpha) const {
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
    if (m_graphic->opacity() > seen) m_shownOpacity = m_graphic->opacity();
    m_graphic->setOpacity(m_showMaskGraphic ? m_shownOpacity : 0);
}

void AlphaMask::adoptPictures(QQuickItem* below) {
    const auto children = below->childItems();
    for (QQuickItem* child : children) {
        if (auto* picture = qobject_cast<PictureItem*>(child)) {
            const QPointer<SoftMaskable> maskable = SoftMaskable::of(picture);
            if (!m_maskables.contains(maskable)) m_maskables.append(maskable);
        }
        adoptPictures(child);
    }
}

void AlphaMask::updateMaskables() {
    m_maskables.removeIf([](const auto& maskable) { return !maskable; });
    for (const auto& maskable : std::as_const(m_maskables))
        maskable->Refresh();
}

void AlphaMask::onHidden() { updateMaskables(); }

void AlphaMask::onLateFrame() {
    if (!UsesSoftChildPath())
        adoptPictures(object()); // a hard mask lets nothing through, however new it is
    else if (!RefreshOnTransformChange)
        return;
    updateMaskables();
}

} // namespace Velk::UI

/*
 * Ties a scroll view's position to a slider, either one way by copying the slider's value every
 * frame, or both ways through change signals. For the second, each direction converts between the
 * slider's own range and a share from 0 to 1, and writes only a difference above LABDA, which ends
 * the echo.
 */
#include "UI/Developer/Widgets/ScrollLinks.h"

#include "Host/Layout/ControlEvents.h"
#include "Host/Layout/ScrollPosition.h"

using host::ScrollPosition;

void ScrollViewSlider::onFrame() {
    if (m_scrollView && m_slider)
        ScrollPosition::of(m_scrollView)->setValue(m_slider->property("value").toDouble());
}

void ScrollbarSlider::onCreated() {
    if (!m_scrollView || !m_slider) return;
    connect(ScrollPosition::of(m_scrollView), &ScrollPosition::valueChanged, this,
            &ScrollbarSlider::scrolled);
    connect(host::ControlEvents::of(m_slider), &host::ControlEvents::changed, this, &ScrollbarSlider::slid);
    // At the start the slider takes over the view's position, not the other way round.
    scrolled();
}

void ScrollbarSlider::scrolled() {
    const double from = sliderNumber("from"), to = sliderNumber("to");
    // A slider from 10 to 20 stands at 12.5 when the view is at 0.25.
    const double target = from + (to - from) * ScrollPosition::of(m_scrollView)->value();
    if (std::abs(sliderNumber("value") - target) > LABDA) m_slider->setProperty("value", target);
}

void ScrollbarSlider::slid() {
    const double from = sliderNumber("from"), to = sliderNumber("to");
    if (from == to) return; // such a slider says nothing
    const double target = (sliderNumber("value") - from) / (to - from);
    auto* position = ScrollPosition::of(m_scrollView);
    if (std::abs(position->value() - target) > LABDA) position->setValue(target);
}

#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QPointer>

//! A scroll view that stands wherever a slider says, every frame.
class ScrollViewSlider : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! A Flickable, and any control with a `value` from 0 to 1.
    Q_PROPERTY(QQuickItem* scrollView MEMBER m_scrollView)
    Q_PROPERTY(QQuickItem* slider MEMBER m_slider)

public:
    using SceneComponent::SceneComponent;

protected:
    void onFrame() override;

private:
    QPointer<QQuickItem> m_scrollView, m_slider;
};

//! A scroll view and a slider that follow each other.
class ScrollbarSlider : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    //! A Flickable, and a control with `value`, `from` and `to`.
    Q_PROPERTY(QQuickItem* scrollView MEMBER m_scrollView)
    Q_PROPERTY(QQuickItem* slider MEMBER m_slider)

public:
    using SceneComponent::SceneComponent;
    //! A difference this small is no change, so that the two don't push each other for ever.
    static constexpr double LABDA = 0.0001;

protected:
    void onCreated() override;

private:
    void scrolled();
    void slid();
    double sliderNumber(const char* name) const { return m_slider->property(name).toDouble(); }

    QPointer<QQuickItem> m_scrollView, m_slider;
};

#pragma once

#include "Host/Scene/SceneComponent.h"

#include <QEasingCurve>
#include <QPointer>

//! Shows the chosen entry of a drop-down's open list, which the screen opens itself.
class DropdownScrollToSelected : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* dropdown MEMBER dropdown)
    //! The open list.
    Q_PROPERTY(QQuickItem* scrollRect MEMBER scrollRect)
    //! 0 measures it.
    Q_PROPERTY(double itemHeight MEMBER itemHeight)

public:
    using SceneComponent::SceneComponent;
    //! Where a list stands that has an entry at its top, 1 at the list's top and 0 at its end.
    static double positionOf(int index, double itemHeight, double contentHeight, double viewHeight);
    Q_INVOKABLE void ScrollToSelectedDelayed();

protected:
    void onShown() override { ScrollToSelectedDelayed(); }

private:
    host::Routine scroll();

    QPointer<QQuickItem> dropdown, scrollRect;
    double itemHeight = 0;
};

//! Moves a drop-down's list to the chosen entry whenever a tap opens it.
class DropdownScrollToSelected2 : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QQuickItem* dropdown MEMBER dropdown)
    Q_PROPERTY(double itemHeight MEMBER itemHeight)
    //! Seconds.
    Q_PROPERTY(double scrollDuration MEMBER scrollDuration)
    Q_PROPERTY(QEasingCurve scrollCurve MEMBER scrollCurve)
    Q_PROPERTY(bool useUnscaledTime MEMBER useUnscaledTime)

public:
    static constexpr const char* DROPDOWN_LIST_NAME = "Dropdown List";
    static constexpr double DEFAULT_ITEM_HEIGHT = 30;

    using SceneComponent::SceneComponent;
    Q_SLOT void OnPointerClick();

protected:
    void onCreated() override;

private:
    host::Routine findAndScroll();
    host::Routine scrollTo(double target);

    QPointer<QQuickItem> dropdown, scrollRect;
    double itemHeight = 0, scrollDuration = 0.3;
    QEasingCurve scrollCurve = QEasingCurve::InOutQuad;
    bool useUnscaledTime = true;
    host::RoutineHandle m_search, scrollCoroutine;
};

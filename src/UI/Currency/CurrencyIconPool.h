#pragma once

#include "Host/Scene/Ref.h"
#include "Host/Scene/SceneComponent.h"

#include <QQmlComponent>

#include <deque>
#include <map>

//! Keeps the icons of past flights for the next ones. Grows to the most that ever flew at once.
class CurrencyIconPool : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(int initialPoolSize MEMBER initialPoolSize)

public:
    using SceneComponent::SceneComponent;

    void PrewarmPool(QQmlComponent* blueprint);
    //! An active icon below `parent`; null when there is no template.
    host::SceneObject* Get(QQmlComponent* blueprint, QQuickItem* parent);
    void Return(QQmlComponent* blueprint, host::SceneObject* icon);

    int initialPoolSize = 10; //!< for each template

private:
    struct Icons {
        host::Ref<host::SceneObject> parent;
        std::deque<host::Ref<host::SceneObject>> idle;
    };
    Icons& iconsOf(QQmlComponent* blueprint);
    void make(QQmlComponent* blueprint);

    std::map<QQmlComponent*, Icons> m_icons;
};

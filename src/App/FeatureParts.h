#pragma once

#include "Core/App/Feature.h"
#include "Host/Scene/SceneComponent.h"

#include <QQuickItem>

//! Holds what the features put into one place of the base scene: files whose root is a SceneObject.
class FeatureParts : public QQuickItem {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(Place place MEMBER m_place)

public:
    enum Place {
        Services = Feature::Services,
        Panels = Feature::Panels,
        AbovePanels = Feature::AbovePanels,
        AboveScenes = Feature::AboveScenes,
    };
    Q_ENUM(Place)

    explicit FeatureParts(QQuickItem* parent = nullptr);

protected:
    //! Makes the parts, before the scene around them is complete.
    void componentComplete() override;

private:
    Place m_place = Services;
};

//! Lifts its object over every scene that is loaded later, though not over the popups.
class AboveAllScenes : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;

protected:
    void onCreated() override;
};

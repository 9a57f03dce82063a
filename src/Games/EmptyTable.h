#pragma once

#include "Host/Scene/SceneComponent.h"

//! A table without a game: leaving is all that it can do.
class EmptyTable : public host::SceneComponent {
    Q_OBJECT
    QML_ELEMENT

public:
    using SceneComponent::SceneComponent;
    Q_INVOKABLE void leave();

protected:
    void onFrame() override;
};

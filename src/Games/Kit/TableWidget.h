#pragma once

#include "Host/Scene/SceneComponent.h"

#include <type_traits>

//! Base of the parts of a game's table that views bind to. All properties of a part share one signal.
class TableWidget : public host::SceneComponent {
    Q_OBJECT

public:
    using SceneComponent::SceneComponent;

    //! Sets a member that a property shows.
    template <class T>
    void set(T& member, const std::type_identity_t<T>& value) {
        if (member == value) return;
        member = value;
        emit changed();
    }

signals:
    void changed();
};

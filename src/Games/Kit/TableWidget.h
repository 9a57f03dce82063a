#pragma once

#include "Host/Scene/SceneComponent.h"

#include <algorithm>
#include <type_traits>
#include <vector>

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

protected:
    //! Finds parts of the table below this one's object, hidden ones too. False when one isn't there.
    template <class... T>
    bool take(T*&... parts) const {
        return ((parts = object()->template componentInChildren<T>(true)) && ...);
    }
    //! All parts of a kind, in the order of a member.
    template <class T, class Member>
    std::vector<T*> takeAll(Member member) const {
        auto parts = object()->template componentsInChildren<T>(true);
        std::ranges::sort(parts, {}, member);
        return parts;
    }
};

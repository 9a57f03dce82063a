#pragma once

#include <QPointer>

namespace host {

//! A kept reference to a scene object or component: reads as null as soon as its target is destroyed.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(T* target) : m_target(target) {}

    T* get() const { return m_target && !m_target->isGone() ? m_target.data() : nullptr; }
    operator T*() const { return get(); }
    T* operator->() const { return get(); }

private:
    QPointer<T> m_target;
};

//! What goes when a second instance of a singleton is created.
enum class Duplicate { RemovesObject, RemovesComponent };

//! Claims the slot of a singleton in `onCreated`. False when another living instance holds it: the
//! caller has then been removed and must return.
template <class T>
bool claimSingleton(Ref<T>& slot, T* self, Duplicate duplicate = Duplicate::RemovesObject) {
    if (T* other = slot.get(); other && other != self) {
        if (duplicate == Duplicate::RemovesObject && self->object())
            self->object()->remove();
        else
            self->remove();
        return false;
    }
    slot = self;
    return true;
}

} // namespace host

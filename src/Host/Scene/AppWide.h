#pragma once

#include "Host/Layout/ScreenCanvas.h"
#include "Host/Scene/Ref.h"
#include "Host/Scene/Scenes.h"

//! Moves an object out of its scene, so that it outlives it and lies above all scenes.
inline void keepAppWide(host::SceneObject* object) {
    object->survivesSceneLoads = true;
    host::SceneObject* persistent = host::Scenes::instance()->persistentRoot();
    if (object->parentItem() != persistent && !host::ScreenCanvas::of(object))
        object->setParentObject(persistent);
}

//! The one component of its kind: the recorded one, else one of a loaded scene, else a new one on an object
//! of this name. Never null; where there is no scene at all, one that does nothing.
template <class Component>
Component* appWide(host::Ref<Component>& recorded, const char* name) {
    if (Component* component = recorded) return component;
    auto* scenes = host::Scenes::instance();
    if (!scenes) {
        static auto* const idle = new Component;
        return idle;
    }
    if (Component* found = scenes->find<Component>()) return recorded = found;
    auto* object = new host::SceneObject(scenes->persistentRoot());
    object->setObjectName(name);
    return object->add<Component>();
}

/*
 * Turns the state of the object and the enabled flag into the component's callbacks. Each change
 * of either ends in sync(), which compares the wanted state with what was last reported and calls
 * what lies between. tearDown() closes the sequence and marks the component as gone, after which
 * sync() does nothing. Creation also enters the component in the frame loop, and tearing down
 * takes it out.
 */
#include "Host/Scene/SceneComponent.h"

#include "Host/Frame/FrameLoop.h"
#include "Host/Scene/Guarded.h"

namespace host {

SceneComponent::SceneComponent(QObject* parent) : QObject(parent) {}

SceneComponent::~SceneComponent() {
    if (!m_created || m_gone) return;
    // Deleted past `remove`: too late for callbacks of the derived class, but nothing may call it any more.
    if (auto* loop = FrameLoop::instance()) {
        loop->routines().stopOwnedBy(this);
        loop->drop(this);
    }
}

SceneObject* SceneComponent::object() const { return qobject_cast<SceneObject*>(parent()); }

void SceneComponent::setEnabled(bool enabled) {
    if (enabled == m_enabled) return;
    m_enabled = enabled;
    // The callbacks in sync() may delete this component, and then no signal may be sent.
    const QPointer<SceneComponent> self(this);
    sync();
    if (self) emit enabledChanged();
}

void SceneComponent::componentComplete() {
    m_complete = true;
    sync();
}

void SceneComponent::sync() {
    if (m_gone || !m_complete) return;
    const QPointer<SceneComponent> self(this);
    const auto active = [this] { return object() && object()->isActive(); };

    if (!active()) {
        // Routines depend on the object alone: disabling just the component leaves them running.
        if (auto* loop = FrameLoop::instance(); loop && m_created) loop->routines().stopOwnedBy(this);
    } else if (!m_created) {
        // Set before the callback, so that a nested sync() doesn't create it twice.
        m_created = true;
        if (auto* loop = FrameLoop::instance()) loop->add(this);
        guarded("created", this, [this] { onCreated(); });
    }
    // Checked anew after each callback. If onShown disables the component, the nested sync()
    // already runs onHidden and this loop finds nothing left to do.
    while (self && !m_gone && m_shown != (m_enabled && active())) {
        m_shown = !m_shown;
        m_showings += m_shown;
        if (m_shown)
            guarded("shown", this, [this] { onShown(); });
        else
            guarded("hidden", this, [this] { onHidden(); });
    }
}

void SceneComponent::remove() {
    if (m_gone) return;
    // Callbacks run now but deletion waits for the event loop, so a component can remove itself
    // from its own callback.
    tearDown();
    deleteLater();
}

void SceneComponent::tearDown() {
    if (m_gone) return;
    auto* loop = FrameLoop::instance();
    if (loop && m_created) loop->routines().stopOwnedBy(this);
    if (m_shown) {
        m_shown = false;
        guarded("hidden", this, [this] { onHidden(); });
    }
    // From here on a Ref to this component reads as null, even within onDestroyed.
    m_gone = true;
    if (!m_created) return;
    guarded("destroyed", this, [this] { onDestroyed(); });
    if (loop) loop->drop(this);
}

bool SceneComponent::canRunRoutines() const {
    return !m_gone && FrameLoop::instance() && object() && object()->isActive();
}

RoutineHandle SceneComponent::startRoutine(Routine routine, std::shared_ptr<void> keptAlive) {
    if (!canRunRoutines()) return {};
    return FrameLoop::instance()->routines().start(this, std::move(routine), std::move(keptAlive));
}

void SceneComponent::stopAllRoutines() {
    if (auto* loop = FrameLoop::instance()) loop->routines().stopOwnedBy(this);
}

} // namespace host

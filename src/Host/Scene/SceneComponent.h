#pragma once

#include "Host/Frame/Routine.h"
#include "Host/Scene/SceneObject.h"

#include <QObject>
#include <QQmlParserStatus>

#include <memory>
#include <utility>

namespace host {

//! Behaviour attached to a scene object. In QML it is written inside the object.
//!
//! Callbacks, each guarded: an exception is logged and the app goes on.
//! | onCreated   | once, when its object first becomes active, even while the component is disabled |
//! | onShown, onHidden | every change of "object active and component enabled", inside the causing call |
//! | onStarted   | once, in the next frame, before its first fixed step or frame |
//! | onFixedStep, onFrame, onLateFrame | only while active and enabled |
//! | onDestroyed | once, after onHidden; never without onCreated |
class SceneComponent : public QObject, public QQmlParserStatus {
    Q_OBJECT
    Q_INTERFACES(QQmlParserStatus)
    QML_NAMED_ELEMENT(SceneComponent)
    QML_UNCREATABLE("the base of all components")
    Q_PROPERTY(bool enabled READ enabled WRITE setEnabled NOTIFY enabledChanged)
    Q_PROPERTY(host::SceneObject* sceneObject READ object CONSTANT)

public:
    explicit SceneComponent(QObject* parent = nullptr);
    ~SceneComponent() override;

    SceneObject* object() const;
    bool enabled() const { return m_enabled; }
    void setEnabled(bool enabled);
    //! Enabled on an active object.
    bool isShown() const { return m_shown; }
    //! How often it has been shown: tells one showing from the next.
    int showings() const { return m_showings; }
    bool isCreated() const { return m_created; }
    bool isGone() const { return m_gone; }

    //! Lower goes first, from -1000 (start-up) to +1000 (last filter).
    virtual int executionOrder() const { return 0; }

    //! Removes this component alone.
    Q_INVOKABLE void remove();

    //! Starts a routine and runs it to its first wait. It ends with the activity of this component's
    //! object. Takes a function that returns a Routine, and keeps it alive, or a Routine itself.
    //! On an inactive object nothing starts and the handle tells that it doesn't run.
    template <class Function, class = std::enable_if_t<std::is_invocable_r_v<Routine, Function&>>>
    RoutineHandle startRoutine(Function&& function) {
        if (!canRunRoutines()) return {};
        auto kept = std::make_shared<std::decay_t<Function>>(std::forward<Function>(function));
        return startRoutine((*kept)(), kept);
    }
    RoutineHandle startRoutine(Routine routine, std::shared_ptr<void> keptAlive = {});
    void stopAllRoutines();

signals:
    void enabledChanged();

protected:
    virtual void onCreated() {}
    virtual void onShown() {}
    virtual void onHidden() {}
    virtual void onStarted() {}
    virtual void onFixedStep() {}
    virtual void onFrame() {}
    virtual void onLateFrame() {}
    virtual void onPause(bool /*paused*/) {}
    virtual void onFocus(bool /*focused*/) {}
    virtual void onQuit() {}
    virtual void onDestroyed() {}

    void classBegin() override { m_complete = false; }
    void componentComplete() override;

private:
    friend class SceneObject;
    friend class FrameLoop;

    bool canRunRoutines() const;
    //! Brings the callbacks up to the present state of object and flag.
    void sync();
    void tearDown();

    int m_showings = 0;
    bool m_enabled = true;
    bool m_complete = true;
    bool m_created = false;
    bool m_shown = false;
    bool m_started = false;
    bool m_gone = false;
};

} // namespace host

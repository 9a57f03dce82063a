#pragma once

#include "Host/Motion/AnimationState.h"
#include "Host/Motion/Tween.h"
#include "Host/Scene/SceneComponent.h"

#include <QHash>
#include <QQmlListProperty>

namespace host {

//! Plays one of several named states at a time; parameters and triggers choose which.
//!
//! It begins with its first state, again each time its object comes back on screen. Like all tweens it plays
//! on while its object is hidden, so that game logic can wait for `ended`: that comes once for every state
//! that wasn't left before. Only a speed of 0 holds it up. Where nothing is to move, because the player is
//! disabled or animations are switched off, a state ends in the next frame and endless ones stand still.
class AnimationPlayer : public SceneComponent {
    Q_OBJECT
    QML_ELEMENT
    Q_CLASSINFO("DefaultProperty", "states")
    Q_PROPERTY(QQmlListProperty<host::AnimationState> states READ stateList)
    Q_PROPERTY(QString state READ state NOTIFY stateChanged)
    Q_PROPERTY(double speed READ speed WRITE setSpeed NOTIFY speedChanged)
    //! A parameter that multiplies the speed.
    Q_PROPERTY(QString speedParameter MEMBER speedParameter)

public:
    explicit AnimationPlayer(QObject* parent = nullptr);

    QString state() const { return m_state ? m_state->name : QString(); }
    double speed() const { return m_speed; }
    void setSpeed(double speed);

    Q_INVOKABLE void play(const QString& state);
    //! A new value enters the state that waits for it.
    Q_INVOKABLE void set(const QString& parameter, const QVariant& value);
    Q_INVOKABLE QVariant value(const QString& parameter) const { return m_parameters.value(parameter); }
    Q_INVOKABLE void trigger(const QString& name);
    //! Forgets all parameters and begins anew.
    Q_INVOKABLE void rebind();
    //! Shows the state as it will be after this time, at once.
    Q_INVOKABLE void evaluate(double seconds = 0);

    //! For the whole app.
    static void setAnimationsOn(bool on);

    QString speedParameter;

signals:
    void stateChanged();
    void speedChanged();
    void ended(const QString& state);

protected:
    void onShown() override;
    void onHidden() override;
    void onFrame() override { applySpeed(); }

private:
    QQmlListProperty<AnimationState> stateList();
    void enter(AnimationState* state);
    void finish();
    void applySpeed();

    QList<AnimationState*> m_states;
    QHash<QString, QVariant> m_parameters;
    AnimationState* m_state = nullptr;
    TweenHandle m_run;
    double m_speed = 1;
    int m_entries = 0;
    bool m_beginsWhenShown = true;
};

} // namespace host
